const { withEntitlementsPlist, withInfoPlist } = require('expo/config-plugins')

/**
 * Nomra's widgets need neither push notices nor live activities, which `expo-widgets` turns on. What
 * stands first in `app.json` has the last word, so this stands before it.
 */
module.exports = (config) =>
  withEntitlementsPlist(
    withInfoPlist(config, (info) => {
      delete info.modResults.NSSupportsLiveActivities
      delete info.modResults.NSSupportsLiveActivitiesFrequentUpdates
      delete info.modResults.ExpoWidgets_EnablePushNotifications
      return info
    }),
    (entitlements) => {
      delete entitlements.modResults['aps-environment']
      return entitlements
    },
  )
