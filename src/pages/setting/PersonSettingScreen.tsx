/*
 * Builds the settings menu from two tables and some rows of its own. VIEWS and DATA hold text
 * keys, icons and routes, and Ways turns each entry into a row that navigates when pressed.
 * Privacy is the one setting changed right here, and it goes to storeSettings at once, without a
 * save step. The rest depends on state: the invite row on WeChat, the update row on hasUpdate, and
 * the last group on uid.
 */
import { CommonActions } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { UPDATE_URL } from '@/constants/settings'
import { type TextKey, useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import type { IconName } from '@/kit/icons/Icon'
import { SettingAction } from '@/kit/SettingAction'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingPage } from '@/kit/SettingPage'
import { SettingRow, SettingSwitch } from '@/kit/SettingRow'
import { openLink } from '@/platform/links'
import { isWXAppInstalled } from '@/services/wechat'
import { storeSettings } from '@/state/save-settings'
import { userConfigAtom } from '@/state/user-config'
import { userInfoAtom } from '@/state/user-info'
import { userSettingAtom } from '@/state/user-setting'
import type { RouteName } from '@/types/routes'
import { navigation } from '@/utils/navigation'
import { showMsg } from '@/utils/toast'
import { invite } from './invite'
import { askToSignOut } from './sign-out'

/**
 * One entry of the menu. Its texts are keys that are translated when the row is drawn, so the
 * tables can stand outside the components. The id is the React key and also part of the testID, so
 * it must be unique across both tables: calendar becomes setting-calendar.
 */
interface Way {
  id: string
  title: TextKey
  icon: IconName
  route: RouteName
  /**
   * A second text for the row; in these tables only the widget entry has one.
   */
  value?: TextKey
}

/**
 * The order of the entries is their order on the screen, here and in DATA.
 */
const VIEWS: readonly Way[] = [
  { id: 'account', title: 'user_setting', icon: 'account', route: 'PersonCenter' },
  { id: 'system', title: 'setting_view', icon: 'hammer-wrench', route: 'ScreenViewSetting' },
  {
    id: 'record-view',
    title: 'setting_record',
    icon: 'view-compact-outline',
    route: 'RecordViewSetting',
  },
  {
    id: 'item-view',
    title: 'setting_item',
    icon: 'clipboard-text-outline',
    route: 'ItemViewSetting',
  },
  {
    id: 'calendar',
    title: 'setting_calendar',
    icon: 'calendar-month-outline',
    route: 'CalendarSetting',
  },
]
const DATA: readonly Way[] = [
  { id: 'data', title: 'setting_data', icon: 'database', route: 'DataManageSetting' },
  {
    id: 'widget',
    title: 'setting_widget',
    icon: 'widgets-outline',
    route: 'WidgetSetting',
    value: 'setting_widget_color',
  },
  { id: 'import', title: 'setting_import', icon: 'file-import', route: 'Deliver' },
]

/**
 * Used for the update row only when hasUpdate is set; without an UPDATE_URL the press has no
 * effect.
 */
function openUpdate(): void {
  if (UPDATE_URL) void openLink(UPDATE_URL)
}

/** Leads to every settings screen. */
export function PersonSettingScreen() {
  const t = useText()
  // A uid means that somebody is signed in. The last group then offers to sign out, otherwise to
  // sign in, and both carry the same testID, so a test finds the control in either state.
  const { uid } = useAtomValue(userInfoAtom)
  const { privacy = false } = useAtomValue(userSettingAtom)
  const { localVersion, hasUpdate } = useAtomValue(userConfigAtom)
  // Starts as false, so the invite row appears only after the check has said yes. A check that
  // fails is logged and leaves the row out.
  const [hasWeChat, setHasWeChat] = useState(false)
  useEffect(() => {
    isWXAppInstalled().then(setHasWeChat, (error: unknown) => console.warn('[wechat]:', error))
  }, [])

  return (
    <SettingPage title={t('setting')} testID="settings">
      <Ways ways={VIEWS} />
      <Ways ways={DATA} />
      <SettingGroup note={t('setting_privacy_desc')}>
        <SettingSwitch
          icon="eye-off"
          title={t('setting_privacy')}
          value={privacy}
          onValueChange={(on) => storeSettings({ privacy: on })}
          testID="setting-privacy"
        />
      </SettingGroup>
      <SettingGroup>
        {hasWeChat && (
          <SettingRow
            icon="export-variant"
            title={t('setting_invite')}
            onPress={invite}
            testID="setting-invite"
          />
        )}
        <SettingRow
          icon="package-up"
          title={t('setting_update')}
          badge={hasUpdate ? t('has_upgate_version') : undefined}
          value={`v${localVersion}`}
          onPress={hasUpdate ? openUpdate : () => showMsg(t('is_latest_version'))}
          testID="setting-update"
        />
        <SettingRow
          icon="information-outline"
          title={t('setting_about')}
          onPress={() => navigation.navigate('About')}
          testID="setting-about"
        />
      </SettingGroup>
      <SettingGroup>
        {uid ? (
          <SettingAction
            title={t('setting_logout')}
            onPress={askToSignOut}
            testID="setting-session"
          />
        ) : (
          <Button
            kind="plain"
            title={t('setting_login')}
            onPress={() => navigation.navigate('SignIn')}
            testID="setting-session"
          />
        )}
      </SettingGroup>
    </SettingPage>
  )
}

/**
 * An entry without a value passes undefined on, as the test stops before t is called. The route
 * comes from a table and is known only as some RouteName, so it is dispatched as an action, while
 * the fixed routes above call navigate directly.
 */
function Ways({ ways }: { ways: readonly Way[] }) {
  const t = useText()
  return (
    <SettingGroup>
      {ways.map(({ id, title, icon, route, value }) => (
        <SettingRow
          key={id}
          icon={icon}
          title={t(title)}
          value={value && t(value)}
          onPress={() => navigation.dispatch(CommonActions.navigate(route))}
          testID={`setting-${id}`}
        />
      ))}
    </SettingGroup>
  )
}
