/*
 * Shows the connected drive account and, on a tap, opens the drive's screen or asks for access.
 * The lookup at each focus and the request for access both pass through `follow`, which remembers
 * the newest answer in a ref and lets only that one set the account. A tap runs through `alone`
 * and races a timer, so a request that gets no answer does not hold the row for good.
 */
import { useFocusEffect, useNavigation } from '@react-navigation/native'
import { useCallback, useRef, useState } from 'react'
import { View } from 'react-native'
import { t } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { SettingRow } from '@/kit/SettingRow'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { UserAvatar } from '@/kit/UserAvatar'
import { useAlone } from '@/kit/useAlone'
import type { DriveAccount } from '@/platform/cloud-drive'
import { SignInNeeded } from '@/platform/http-request'
import { AliPanSDK, DRIVE_NAME, getDriveAccount } from '@/services/cloud-drive'
import { createStyles, useTheme } from '@/theme/styles'
import { getChannelInfo } from '@/utils/channels'
import { sleep } from '@/utils/timing'
import { showMsg } from '@/utils/toast'
import { ChannelIcons } from '@/views/records/ChannelIcons'

/** The drive's own app may never answer; after this the row takes another tap. */
const PATIENCE_MS = 30_000

/**
 * Null means that there is no account to show. `letIn` also answers null after a failure it has
 * already told the user about, so its caller has no error to handle.
 */
type Answer = Promise<DriveAccount | null>

/** Asks the user to let the app into the drive, and says why it cannot come in. */
async function letIn(): Answer {
  if (!AliPanSDK) {
    showMsg(t('drive_missing'))
    return null
  }
  try {
    // The `await` must stay: if the bare promise were returned, its rejection would pass by the
    // catch below and the user would see no message.
    return await AliPanSDK.authorize()
  } catch (error) {
    console.warn('[drive]:', error)
    showMsg(t(error instanceof SignInNeeded ? 'login_only' : 'auth_failed'))
    return null
  }
}

/** Leads to the cloud drive; the first tap lets the app in. */
export function DriveRow() {
  const styles = useStyles()
  const { colors } = useTheme()
  const navigation = useNavigation()
  const [account, setAccount] = useState<DriveAccount | null>(null)
  // Holds the promise and not its result, so a tap that comes before the lookup has ended can wait
  // for it.
  const latest = useRef<Answer>(Promise.resolve(null))
  const { busy, alone } = useAlone()

  // Suppose the lookup on focus is still running when the request for access starts. The ref then
  // points to the request, and a null that arrives late from the lookup is dropped. The empty
  // dependency list keeps this function the same between renders, so the focus effect below does
  // not run again at each one.
  const follow = useCallback((answer: Answer) => {
    latest.current = answer
    return answer.then((found) => {
      // A slow answer must not undo a newer one.
      if (latest.current === answer) setAccount(found)
    })
  }, [])
  useFocusEffect(
    useCallback(() => {
      void follow(getDriveAccount())
    }, [follow]),
  )

  // Losing the race to the timer does not stop this function. An answer that comes after 30
  // seconds still reaches `follow` and can set the account.
  const open = async () => {
    // Waiting for the pending lookup keeps a quick tap from asking for access that has already
    // been given.
    const known = account ?? (await latest.current)
    // The user may have left during the wait, and neither a navigation nor a request for access
    // should then start from a page out of sight.
    if (!navigation.isFocused()) return
    if (known) {
      navigation.navigate('AliPanExplore', { key: 'init', title: DRIVE_NAME })
    } else await follow(letIn())
  }
  const channel = getChannelInfo('aliyun')
  return (
    <SettingRow
      leading={channel && <ChannelIcons channels={[channel]} size={22} />}
      title={DRIVE_NAME}
      trailing={
        <View style={styles.account}>
          {busy && <Spinner />}
          {account?.avatar && <UserAvatar avatar={account.avatar} size={22} />}
          <Text style={styles.name} numberOfLines={1}>
            {account?.name ?? '去授权'}
          </Text>
          <Icon name="chevron-right" size={20} color={colors.inactiveColor} />
        </View>
      }
      onPress={() => void alone(() => Promise.race([open(), sleep(PATIENCE_MS)]))}
      testID="person-drive"
    />
  )
}

/**
 * Only the name may shrink, so a long one is cut off while the avatar and the chevron keep their
 * size. The cap of 65 percent leaves the rest of the row to the title.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  account: {
    maxWidth: '65%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  name: { ...fonts.subtitle, flexShrink: 1, color: colors.quietText },
}))
