import { useState } from 'react'
import { Button } from '@/components/Button'
import { CodeField } from '@/components/CodeField'
import { TextField } from '@/components/TextField'
import { useText } from '@/i18n/i18n'
import { emailResetPassword, sendEmailCode } from '@/services/registration'
import { isEmail } from '@/utils/contact'
import { navigation } from '@/utils/navigation'
import { showMsg } from '@/utils/toast'
import { FormPage } from './FormPage'
import { SHORTEST_PASSWORD } from './forms'
import { LAST_FIELD, NEXT_FIELD } from './key-order'
import { useForm } from './useForm'
import { whileLoading } from './while-loading'

/** Sets a new password for the account of an e-mail address. */
export function EmailResetPasswordScreen() {
  const t = useText()
  const { form, change, isRight, errorOf } = useForm({ email: '', code: '', password: '' })
  const { email, code, password } = form
  const [token, setToken] = useState('')

  const sendCode = async (): Promise<boolean> => {
    if (!isRight([['email', !isEmail(email), 'login_email_required']])) return false
    const answer = await whileLoading(() => sendEmailCode(email)).catch(() => null)
    if (answer) setToken(answer.token ?? '')
    else showMsg(t('login_email_send_fail'))
    return answer !== null
  }

  const submit = async () => {
    const complete = isRight([
      ['code', code === '', 'login_code_required'],
      ['password', password.length < SHORTEST_PASSWORD, 'login_password_min_length'],
    ])
    if (!complete) return
    const done = await whileLoading(() => emailResetPassword(email, code, token, password)).then(
      () => true,
      () => false,
    )
    showMsg(t(done ? 'login_password_reset_success' : 'login_code_invalid'))
    if (done) navigation.goBack()
  }

  return (
    <FormPage title={t('login_reset_password')} onSubmit={submit} testID="email-reset-password">
      <TextField
        {...NEXT_FIELD}
        value={email}
        onChangeText={(text) => change({ email: text })}
        placeholder={t('login_email_placeholder')}
        error={errorOf('email')}
        keyboardType="email-address"
        autoCapitalize="none"
        autoComplete="username"
        testID="email"
      />
      <CodeField
        {...NEXT_FIELD}
        value={code}
        onChangeText={(text) => change({ code: text })}
        placeholder={t('login_code_placeholder')}
        error={errorOf('code')}
        maxLength={6}
        sendLabel={t('login_send_code')}
        send={sendCode}
      />
      <TextField
        {...LAST_FIELD}
        value={password}
        onChangeText={(text) => change({ password: text })}
        placeholder={t('login_new_password_placeholder')}
        error={errorOf('password')}
        onSubmitEditing={submit}
        secureTextEntry
        autoCapitalize="none"
        autoComplete="new-password"
        testID="password"
      />
      <Button title={t('login_reset_password')} onPress={submit} testID="email-reset-submit" />
    </FormPage>
  )
}
