/*
 * Offers mail and a WeChat mini program as ways to send feedback, each only where its constant is
 * set. A row starts one async function, which shows a message for the failures it checks for.
 * Whatever is thrown beyond those goes to `report` and ends as a warning in the console.
 */
import { ScrollView, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { SUPPORT_EMAIL, WECHAT_MINI_PROGRAM_ID } from '@/constants/settings'
import { t, useText } from '@/i18n/i18n'
import { Screen } from '@/kit/Screen'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingRow } from '@/kit/SettingRow'
import { Text } from '@/kit/Text'
import { copyText } from '@/platform/clipboard'
import { device } from '@/platform/device'
import { canOpenLink, openLink } from '@/platform/links'
import { isWXAppInstalled, openMiniProgram } from '@/services/wechat'
import { createStyles } from '@/theme/styles'
import { showMsg } from '@/utils/toast'

/**
 * Tells two failures apart: no app takes mail links, or one does but opening the link fails. The
 * second question is asked only after the first has been answered with yes.
 */
async function writeMail(): Promise<void> {
  const address = `mailto:${SUPPORT_EMAIL}`
  if (!(await canOpenLink(address))) showMsg(t('feedback_error'))
  else if (!(await openLink(address))) showMsg(t('feedback_email_failed'))
}

/**
 * Both outcomes get a message, because copying alone changes nothing on the screen.
 */
async function copyAddress(): Promise<void> {
  const copied = await copyText(SUPPORT_EMAIL)
  showMsg(t(copied ? 'user_setting_copy' : 'feedback_error'))
}

/**
 * A mini program runs inside WeChat, so without the app this stops at a message and never tries
 * the launch.
 */
async function openWeChat(): Promise<void> {
  if (!(await isWXAppInstalled())) {
    showMsg(t('wx_not_support'))
    return
  }
  await openMiniProgram({ id: WECHAT_MINI_PROGRAM_ID, type: 0, path: 'pages/feedback/feedback' })
}

/**
 * The rows pass their promises here because `onPress` does not wait for them. Without it a throw
 * would become an unhandled rejection.
 */
const report = (error: unknown) => console.warn('[feedback]:', error)

/**
 * Worked out once, when the module loads. The group gets its title only if this and `hasProgram`
 * both hold, when there are different ways to choose from. The row that writes a mail also needs
 * iOS, while the one that copies the address is shown on every system.
 */
const hasEmail = SUPPORT_EMAIL !== ''
const hasProgram = WECHAT_MINI_PROGRAM_ID !== ''

/** The ways to reach whoever makes the app. */
export function FeedbackScreen() {
  const styles = useStyles()
  // Hides the imported `t` inside the component. The functions above run outside of rendering,
  // where a hook cannot be called, so they use the imported one.
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  return (
    <Screen title={t('feedback')} ground="soft" testID="feedback">
      <ScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}>
        <View style={styles.card}>
          <Text>{`* ${t('feedback_msg_1')}`}</Text>
        </View>
        <SettingGroup title={hasEmail && hasProgram ? `${t('feedback_type_msg')}:` : undefined}>
          {hasEmail && device.os === 'ios' && (
            <SettingRow
              icon="email-outline"
              title={t('feedback_type_email')}
              onPress={() => writeMail().catch(report)}
              testID="feedback-email"
            />
          )}
          {hasEmail && (
            <SettingRow
              icon="content-copy"
              title={`${SUPPORT_EMAIL} ${t('feedback_type_email_copy')}`}
              onPress={() => copyAddress().catch(report)}
              chevron={false}
              testID="feedback-copy"
            />
          )}
          {hasProgram && (
            <SettingRow
              icon="chat-outline"
              title={t('feedback_type_wx')}
              onPress={() => openWeChat().catch(report)}
              testID="feedback-wechat"
            />
          )}
        </SettingGroup>
      </ScrollView>
    </Screen>
  )
}

const useStyles = createStyles(({ colors }) => ({
  content: { gap: 24, padding: 16 },
  card: { padding: 16, borderRadius: 14, backgroundColor: colors.card },
}))
