/*
 * Takes an account name and a password, checks that neither is empty, and hands the grant of a
 * successful login to the page around it. Consent, the change of panel and what follows a sign-in
 * all belong to that page and arrive as callbacks. The entries and their errors live in useForm,
 * so they belong to this panel alone.
 */
import { useAtomValue } from 'jotai'
import { Keyboard, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { TextField } from '@/kit/TextField'
import { login } from '@/services/account'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import { accountName } from '@/utils/contact'
import { navigation } from '@/utils/navigation'
import { attempt } from './attempt'
import { BackButton } from './BackButton'
import { Form } from './Form'
import { NEXT_FIELD } from './key-order'
import type { ModeProps } from './modes'
import { useForm } from './useForm'

/** Signs in with a name and a password, and leads to those who have none yet or have lost it. */
export function PasswordMode({ checkPolicy, onToggleLoginMode, onSuccessLogin }: ModeProps) {
  const styles = useStyles()
  const t = useText()
  const user = useAtomValue(userInfoAtom)
  // The account starts with what is known of the user. The operator is || and not ??, so an empty
  // e-mail address also gives way to the phone number.
  const { form, change, isRight, errorOf } = useForm({
    account: user.email || user.phone,
    password: '',
  })
  const { account, password } = form

  // Consent comes before the fields: without it the function ends there, and no field is marked as
  // wrong. The button, the keyboard's go key and the browser's form all lead here.
  const signIn = async () => {
    Keyboard.dismiss()
    if (!checkPolicy()) return
    // A row holds the field, whether it is wrong, and its text. Only emptiness is checked; whether
    // name and password match is left to the server.
    const complete = isRight([
      ['account', account === '', 'login_account_check'],
      ['password', password === '', 'login_password_check'],
    ])
    if (!complete) return
    // The login and the steps after it run in one attempt, so an error in either is handled under
    // the same text. accountName is applied only to what is sent; the field keeps what was typed.
    await attempt(
      async () => onSuccessLogin(await login(accountName(account), password)),
      'login_check_error',
    )
  }

  // The panel uses Form directly, because the page around it already brings the screen and the
  // scrolling that FormPage would add.
  return (
    <Form style={styles.panel} onSubmit={signIn}>
      <BackButton onPress={() => onToggleLoginMode('quick')} />
      <TextField
        {...NEXT_FIELD}
        value={account}
        onChangeText={(text) => change({ account: text })}
        placeholder={t('login_account')}
        error={errorOf('account')}
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="username"
        autoFocus
        testID="account"
      />
      <TextField
        value={password}
        onChangeText={(text) => change({ password: text })}
        placeholder={t('login_password')}
        error={errorOf('password')}
        secureTextEntry
        autoCapitalize="none"
        autoComplete="current-password"
        returnKeyType="go"
        onSubmitEditing={signIn}
        testID="password"
      />
      <View style={styles.links}>
        <Press
          style={styles.link}
          onPress={() => navigation.navigate('Register')}
          accessibilityRole="link"
          testID="to-register"
        >
          <Text style={styles.linkText}>{t('login_register')}</Text>
        </Press>
        <Press
          style={styles.link}
          onPress={() => navigation.navigate('ForgotPassword')}
          accessibilityRole="link"
          testID="to-forgot-password"
        >
          <Text style={styles.linkText}>{t('login_forgotten_password')}</Text>
        </Press>
      </View>
      <Button title={t('setting_login')} onPress={signIn} testID="password-sign-in" />
    </Form>
  )
}

/**
 * The margin of -8 makes up for the tall links: with the gap of 12, only 4 remain above and below
 * their row.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  panel: { gap: 12 },
  links: { flexDirection: 'row', justifyContent: 'space-between', marginVertical: -8 },
  link: { minHeight: 44, justifyContent: 'center' },
  linkText: { ...fonts.subtitle, color: colors.brandText },
}))
