/*
 * Puts a scanned sign-in before the user, who sees the address and device it came from and then
 * approves or refuses. The ticket and both facts arrive as route parameters, and the ticket is
 * what either answer sends to the server. Approval leaves the screen after its success alert is
 * closed and stays on it after a failure, while a refusal leaves in any case. Both ways out go
 * through `leave`, which does nothing once the screen has lost focus.
 */
import { useNavigation } from '@react-navigation/native'
import { ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Icon } from '@/kit/icons/Icon'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { useAlone } from '@/kit/useAlone'
import { useParams } from '@/kit/useParams'
import { useScreenTitle } from '@/kit/useScreenTitle'
import { confirmQrTicket, getQrLoginConfirmErrorKey, rejectQrTicket } from '@/services/qr-sign-in'
import { createStyles, useTheme } from '@/theme/styles'
import { handBack } from '@/utils/navigation'
import { Alert } from '@/utils/overlays'

/** Shows where a sign-in comes from and lets the user allow or refuse it. */
export function QrConfirmScreen() {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  useScreenTitle(t('qrlogin.confirm.title'))
  const { top, bottom } = useSafeAreaInsets()
  const { ticket, clientIp, clientUa } = useParams('QrConfirm')
  // A function is taken here, not a value of this render: `leave` runs after a request or an alert
  // and needs the focus as it is at that moment.
  const { isFocused } = useNavigation()
  // Both answers share this one guard, so an approval and a refusal of the same ticket do not run
  // side by side. `busy` drives the spinner and the look of the buttons.
  const { busy, alone } = useAlone()

  // Whoever has gone on meanwhile is not called back from there.
  const leave = () => {
    if (isFocused()) handBack('Main', {})
  }

  const handleApprove = () =>
    alone(async () => {
      try {
        await confirmQrTicket(ticket)
        // Leaving hangs on `onClose`, so the user reads the message before the screen changes. The
        // alert is not awaited: the guarded task ends as soon as it is shown.
        Alert.show({
          title: t('qrlogin.confirm.success.title'),
          message: t('qrlogin.confirm.success.message'),
          buttons: [{ text: t('qrlogin.confirm.success.ok'), style: 'primary' }],
          onClose: leave,
        })
      } catch (error) {
        // There is no `onClose` here: the screen stays, and the user can try again or refuse.
        Alert.show({
          title: t('qrlogin.confirm.fail'),
          message: t(getQrLoginConfirmErrorKey(error)),
          buttons: [{ text: t('confirm'), style: 'primary' }],
        })
      }
    })

  const handleReject = () =>
    alone(async () => {
      // The catch also keeps the await from throwing, so `leave` below runs whether or not the
      // refusal reached the server.
      await rejectQrTicket(ticket).catch(() => {
        // Without an answer the code expires by itself.
      })
      leave()
    })

  // Only the facts and the warning scroll; a long device text cannot push the answers off the
  // screen. The spinner's box keeps its height of 36 while empty, so the buttons do not jump when
  // a request starts or ends.
  return (
    <View
      style={[styles.page, { paddingTop: top, paddingBottom: bottom + 16 }]}
      testID="qr-confirm"
    >
      <ScrollView contentContainerStyle={styles.content}>
        <View style={styles.badge}>
          <Icon name="login-variant" size={22} color={colors.brandText} />
          <Text style={styles.title} accessibilityRole="header">
            {t('qrlogin.confirm.title')}
          </Text>
        </View>
        <View style={styles.card}>
          <Fact name={t('qrlogin.confirm.source_ip')} value={clientIp} testID="qr-confirm-ip" />
          <View style={styles.line} />
          <Fact name={t('qrlogin.confirm.device')} value={clientUa} testID="qr-confirm-device" />
        </View>
        <View style={styles.warning}>
          <Icon name="alert-outline" size={18} color={colors.dangerText} />
          <Text style={styles.warningText}>{t('qrlogin.confirm.warning')}</Text>
        </View>
      </ScrollView>
      <View style={styles.waiting}>{busy && <Spinner />}</View>
      <View style={styles.answers}>
        <Button
          kind="plain"
          style={[styles.answer, styles.outlined]}
          title={t('qrlogin.confirm.reject')}
          onPress={handleReject}
          disabled={busy}
          testID="qr-confirm-reject"
        />
        <Button
          style={[styles.answer, busy && styles.dimmed]}
          title={t('qrlogin.confirm.approve')}
          onPress={handleApprove}
          aria-disabled={busy}
          testID="qr-confirm-approve"
        />
      </View>
    </View>
  )
}

/**
 * `||` treats an empty value like an absent one: both show the text for unknown, so that the user
 * sees that the fact is lacking instead of a blank line.
 */
function Fact({ name, value, testID }: { name: string; value?: string; testID: string }) {
  const styles = useStyles()
  const t = useText()
  return (
    <View style={styles.fact}>
      <Text style={styles.name}>{name}</Text>
      <Text style={styles.value} testID={testID}>
        {value || t('qrlogin.confirm.unknown')}
      </Text>
    </View>
  )
}

/**
 * `answer` gives both buttons the same flex, so they share the line equally whatever the length of
 * their titles.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  page: { flex: 1, backgroundColor: colors.background },
  content: { flexGrow: 1, gap: 20, paddingHorizontal: 16, paddingVertical: 32 },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    gap: 8,
    paddingHorizontal: 18,
    paddingVertical: 10,
    borderRadius: 22,
    backgroundColor: colors.card,
  },
  title: { ...fonts.h4, flexShrink: 1, fontWeight: '600' },
  card: { paddingHorizontal: 16, borderRadius: 14, backgroundColor: colors.card },
  fact: { gap: 6, paddingVertical: 14 },
  name: { ...fonts.subtitle, color: colors.quietText },
  value: fonts.title,
  line: { height: StyleSheet.hairlineWidth, backgroundColor: colors.entryLine },
  warning: { flexDirection: 'row', gap: 8, paddingHorizontal: 4 },
  warningText: { ...fonts.subtitle, flex: 1, color: colors.dangerText },
  waiting: { height: 36, alignItems: 'center', justifyContent: 'center' },
  answers: { flexDirection: 'row', gap: 12, paddingHorizontal: 16 },
  answer: { flex: 1 },
  dimmed: { opacity: 0.7 },
  outlined: { borderWidth: 1, borderColor: colors.brandText },
}))
