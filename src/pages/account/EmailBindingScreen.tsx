/*
 * Lets a signed-in user add an e-mail address by proving it with a code. The form hook supplies
 * the fields, their checks and the token that goes to the server along with address and code. The
 * button, the form's submit and the return key after the code all run the same bind, which leaves
 * the screen only on success.
 */
import { type TextKey, useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { useLeave } from '@/kit/useLeave'
import { HttpError } from '@/services/exchange'
import { bindEmail } from '@/services/profile'
import { showMsg, whileLoading } from '@/utils/toast'
import { AlwaysLight } from './AlwaysLight'
import { codeFailure } from './attempt'
import { EmailFields } from './EmailFields'
import { FormPage } from './FormPage'
import { LAST_FIELD } from './key-order'
import { useEmailForm } from './useEmailForm'

const TAKEN = 'email already bound to another account'

/**
 * Only the server's answer that the address is taken gets its own text; other failures share the
 * wording for codes.
 */
const failureText = (error: unknown): TextKey =>
  error instanceof HttpError && error.body.error === TAKEN
    ? 'setting_email_already_bindind'
    : codeFailure(error)

/**
 * The form is a component of its own so that all it draws lies inside the light theme.
 */
export const EmailBindingScreen = () => (
  <AlwaysLight>
    <EmailBinding />
  </AlwaysLight>
)

/** Adds an e-mail address to the account, which can then sign in with it. */
function EmailBinding() {
  const t = useText()
  const leave = useLeave()
  const { isRight, token, ...fields } = useEmailForm({ email: '', code: '' })
  const { email, code } = fields.form

  const bind = async () => {
    if (!isRight([['code', code === '', 'login_code_required']])) return
    // Turns the outcome into a value: null for success, else the key of the text to show.
    const failure = await whileLoading(() => bindEmail(email, code, token)).then(
      () => null,
      failureText,
    )
    showMsg(t(failure ?? 'setting_email_binding_success'))
    // After a failure the screen stays, with what was typed, for another try.
    if (!failure) leave()
  }
  return (
    <FormPage title={t('setting_bind_email')} onSubmit={bind} testID="email-binding">
      <EmailFields
        {...fields}
        autoComplete="email"
        codeKey={{ ...LAST_FIELD, onSubmitEditing: bind }}
      />
      <Button title={t('setting_bind_email')} onPress={bind} testID="email-bind" />
    </FormPage>
  )
}
