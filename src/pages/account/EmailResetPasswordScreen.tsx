/*
 * Checks a mailed code and a new password, sends both with the e-mail address, and closes the
 * screen once the server has accepted them. useEmailForm holds the entries, the errors and the
 * token. What the e-mail fields need of it is passed on whole to EmailFields, while the password
 * field is wired up here.
 */
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { TextField } from '@/kit/TextField'
import { useLeave } from '@/kit/useLeave'
import { emailResetPassword } from '@/services/registration'
import { showMsg, whileLoading } from '@/utils/toast'
import { codeFailure } from './attempt'
import { EmailFields } from './EmailFields'
import { FormPage } from './FormPage'
import { SHORTEST_PASSWORD } from './forms'
import { LAST_FIELD } from './key-order'
import { useEmailForm } from './useEmailForm'

/** Sets a new password for the account of an e-mail address. */
export function EmailResetPasswordScreen() {
  const t = useText()
  const leave = useLeave()
  const { isRight, token, ...fields } = useEmailForm({ email: '', code: '', password: '' })
  const { form, change, errorOf } = fields
  const { email, code, password } = form

  const submit = async () => {
    // Each row names a field, the condition under which it is wrong, and the text for that case.
    // An empty code or a password one character below SHORTEST_PASSWORD stops the request.
    const complete = isRight([
      ['code', code === '', 'login_code_required'],
      ['password', password.length < SHORTEST_PASSWORD, 'login_password_min_length'],
    ])
    if (!complete) return
    // Both outcomes become a value, so nothing is thrown here: null stands for success, and
    // codeFailure turns the error into the text to show.
    const failure = await whileLoading(() => emailResetPassword(email, code, token, password)).then(
      () => null,
      codeFailure,
    )
    showMsg(t(failure ?? 'login_password_reset_success'))
    // After a failure the screen stays open, so that the user can correct the entries and send
    // again.
    if (!failure) leave()
  }

  return (
    <FormPage title={t('login_reset_password')} onSubmit={submit} testID="email-reset-password">
      <EmailFields {...fields} autoComplete="username" />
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
