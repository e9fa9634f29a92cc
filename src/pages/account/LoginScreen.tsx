/*
 * Shows the sign-in page, with one of three panels in its middle: quick buttons, e-mail, or name
 * and password. The page owns what the panels share, namely the current mode and the ticked
 * consent, and hands each panel the same three callbacks. A panel calls checkPolicy before it
 * signs in, and passes the server's grant to onSuccessLogin, which leads on to afterSignIn. The
 * consent row stays below the panel whichever mode is shown, so a tick survives a change of mode.
 */
import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useState } from 'react'
import { Keyboard, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { HAS_CONTACT } from '@/constants/settings'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { FormScrollView } from '@/kit/FormScrollView'
import { IconButton } from '@/kit/IconButton'
import { Logo } from '@/kit/Logo'
import { Text } from '@/kit/Text'
import { useScreenTitle } from '@/kit/useScreenTitle'
import { onBack } from '@/platform/back'
import { lastUser } from '@/services/session'
import { store } from '@/state/store'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles } from '@/theme/styles'
import { navigation } from '@/utils/navigation'
import { PolicyDialog } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { useNmUser } from '@/views/user-context'
import { AlwaysLight } from './AlwaysLight'
import { Appear } from './Appear'
import { afterSignIn } from './after-sign-in'
import { EmailMode } from './EmailMode'
import { FORM_WIDTH } from './FormPage'
import type { LoginMode, ModeProps } from './modes'
import { PasswordMode } from './PasswordMode'
import { PolicyRow } from './PolicyRow'
import { QuickMode } from './QuickMode'

/**
 * The keys are the values of LoginMode, so a new mode needs an entry here as well as in that type.
 */
const MODES = { quick: QuickMode, email: EmailMode, password: PasswordMode }

/**
 * The wrapper stands outside SignIn, so that the styles and colours SignIn reads through its hooks
 * are taken from inside AlwaysLight.
 */
export const LoginScreen = () => (
  <AlwaysLight>
    <SignIn />
  </AlwaysLight>
)

/** All ways to sign in. Each needs the consent first and ends in the app. */
function SignIn() {
  const styles = useStyles()
  const t = useText()
  useScreenTitle(t('setting_login'))
  const { top, bottom } = useSafeAreaInsets()
  const database = useDatabase()
  const user = useNmUser()
  const [mode, setMode] = useState<LoginMode>('quick')
  const [agreed, setAgreed] = useState(false)
  const [consentMissing, setConsentMissing] = useState(false)
  // The function itself is passed, so lastUser runs once, on the first render. The answer is kept
  // for afterSignIn, even if the session changes while this page is open.
  const [before] = useState(lastUser)
  const Mode = MODES[mode]

  // The keyboard goes first, since the field it belongs to disappears with the old panel.
  const toggleMode = (next: LoginMode) => {
    Keyboard.dismiss()
    setMode(next)
  }

  // The system's back action leaves the panel first, then the screen.
  useFocusEffect(
    useCallback(() => {
      // Without a handler in quick mode, the back action keeps its usual effect and leaves the
      // screen. In the other modes, the result of onBack serves as the cleanup, which runs when
      // the mode changes or the screen loses focus.
      if (mode === 'quick') return
      return onBack(() => {
        setMode('quick')
        return true
      })
    }, [mode]),
  )

  // Two consents are needed: the stored one and the box on this page. With the stored one given
  // and the box empty, the row turns red and a message appears; with the stored one lacking, the
  // policy dialog opens as well, even if the box is ticked. The setting is read from the store at
  // the moment of the call, so an answer given in the dialog counts at the next try.
  const checkPolicy = (): boolean => {
    const { policyAgree } = store.get(userSettingAtom)
    if (policyAgree && agreed) return true
    setConsentMissing(true)
    showMsg(t('login_policy_check'))
    if (!policyAgree) PolicyDialog.show()
    return false
  }

  const props: ModeProps = {
    checkPolicy,
    onToggleLoginMode: toggleMode,
    onSuccessLogin: (grant) => afterSignIn(database, grant, before, user),
  }
  return (
    <View style={styles.page} testID="sign-in">
      <FormScrollView
        contentContainerStyle={[styles.content, { paddingTop: top, paddingBottom: bottom + 12 }]}
      >
        <View style={styles.bar}>
          {navigation.canGoBack() && (
            <IconButton
              name="close"
              onPress={() => navigation.goBack()}
              accessibilityLabel={t('entry_close')}
              testID="sign-in-close"
            />
          )}
        </View>
        <View style={styles.brand}>
          <Logo />
          <Text style={styles.name} accessibilityRole="header">
            Nomra
          </Text>
          <Text style={styles.tip}>{t('login_tip')}</Text>
        </View>
        <View style={styles.column}>
          <Appear key={mode}>
            <Mode {...props} />
          </Appear>
          <PolicyRow
            title={t('login_msg')}
            checked={agreed}
            onChange={setAgreed}
            missing={consentMissing}
            showPolicies={() => PolicyDialog.show()}
          />
        </View>
        <View style={styles.space} />
        {HAS_CONTACT && (
          <Button
            kind="plain"
            icon="headphones"
            title={t('setting_contact')}
            onPress={() => navigation.navigate('Feedback')}
            testID="sign-in-contact"
          />
        )}
      </FormScrollView>
    </View>
  )
}

/**
 * The bar keeps its height without the close button, so the logo does not move. Its margin of -16
 * against the padding of 24 leaves that button 8 from the edge. The growing space pushes the
 * contact button to the bottom of a tall screen.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  page: { flex: 1, backgroundColor: colors.pageBackground },
  content: { flexGrow: 1, alignItems: 'center', paddingHorizontal: 24 },
  bar: { alignSelf: 'stretch', minHeight: 44, marginLeft: -16 },
  brand: { alignItems: 'center', gap: 4, marginTop: 40, marginBottom: 48 },
  name: { ...fonts.h1, fontWeight: '700', marginTop: 12 },
  tip: { ...fonts.subtitle, color: colors.quietText, textAlign: 'center' },
  column: { width: '100%', maxWidth: FORM_WIDTH, gap: 12 },
  space: { flexGrow: 1, minHeight: 24 },
}))
