/*
 * Sends a mobile number, its SMS code and a new password to the server, and closes when the answer
 * is good. usePhoneForm holds the entries and checks them by phoneRules, PhoneFields shows them,
 * and the submit function here ties both to the request. For accounts with an e-mail address, a
 * second button leads to the other way of resetting.
 */
import { StackActions } from '@react-navigation/native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Text } from '@/kit/Text'
import { useLeave } from '@/kit/useLeave'
import { forgotPassword } from '@/services/registration'
import { createStyles } from '@/theme/styles'
import { navigation } from '@/utils/navigation'
import { showMsg, whileLoading } from '@/utils/toast'
import { FormPage } from './FormPage'
import { type PhoneForm, phoneRules } from './forms'
import { PhoneFields } from './PhoneFields'
import { usePhoneForm } from './usePhoneForm'

const EMPTY: PhoneForm = { password: '', confirmation: '', phone: '', captcha: '', code: '' }

/** Sets a new password for the account of a mobile number. */
export function ForgotPasswordScreen() {
  const styles = useStyles()
  const t = useText()
  const leave = useLeave()
  // isComplete and bizId stay here for submitting; the rest is exactly what PhoneFields takes by
  // the spread below.
  const { isComplete, bizId, ...fields } = usePhoneForm(EMPTY, phoneRules)

  const submit = async () => {
    if (!isComplete()) return
    // The confirmation and the picture's code are not part of this request; bizId goes along with
    // the SMS code.
    const { phone, password, code } = fields.form
    const answer = await whileLoading(() => forgotPassword({ phone, password, bizId, code }))
    // The outcome is read from the code in the answer: 200 closes the screen, 203 has a text of
    // its own, and any other, such as 500, gets the general one.
    if (answer.code === 200) {
      showMsg(t('register_success'))
      leave()
    } else {
      showMsg(t(answer.code === 203 ? 'register_failed_203' : 'register_failed'))
    }
  }

  // The e-mail screen replaces this one in the stack, so going back from there does not return
  // here.
  return (
    <FormPage title={t('login_forgotten_password')} onSubmit={submit} testID="forgot-password">
      <Text style={styles.note}>{t('forgotten_password_msg')}</Text>
      <PhoneFields
        {...fields}
        placeholders={{
          password: t('forgotten_new_password'),
          confirmation: t('forgotten_confirm_new_password'),
        }}
        submit={submit}
      />
      <Button title={t('submit')} onPress={submit} testID="forgot-password-submit" />
      <Button
        kind="plain"
        title={t('account_reset_by_email')}
        onPress={() => navigation.dispatch(StackActions.replace('EmailResetPassword'))}
        testID="reset-by-email"
      />
    </FormPage>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  note: { ...fonts.subtitle, color: colors.quietText },
}))
