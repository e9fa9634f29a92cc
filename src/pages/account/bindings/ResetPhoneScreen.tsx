/*
 * Binds a phone number in two stages: usePhoneForm and PhoneProofFields gather the number, the
 * captcha and the SMS code, then submit sends code and number with the bizId to bindPhone. The
 * answer decides whether the user stays with a message or leaves the screen.
 */
import { Keyboard } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { useLeave } from '@/kit/useLeave'
import { bindPhone } from '@/services/profile'
import { isPhone } from '@/utils/contact'
import { showMsg, whileLoading } from '@/utils/toast'
import { FormPage } from '../FormPage'
import type { Circumstances, PhoneProof, Rule } from '../forms'
import { PhoneProofFields } from '../PhoneProofFields'
import { usePhoneForm } from '../usePhoneForm'

const EMPTY: PhoneProof = { phone: '', captcha: '', code: '' }

/**
 * A wrong captcha stands before a wrong number, so a search from the start finds the captcha first
 * when both are wrong.
 */
const rulesOf = ({ phone }: PhoneProof, { captchaIsRight }: Circumstances): Rule<PhoneProof>[] => [
  ['captcha', !captchaIsRight, 'register_verify_code_error'],
  ['phone', !isPhone(phone), 'register_phone_check'],
]

/** Binds a phone number to the account, once the code of an SMS has proved it. */
export function ResetPhoneScreen() {
  const t = useText()
  const leave = useLeave()
  // bizId is kept back for submit; what remains in `fields` is spread into PhoneProofFields as its
  // props.
  const { isComplete, bizId, ...fields } = usePhoneForm(EMPTY, rulesOf)
  const { form, change } = fields

  const submit = async () => {
    Keyboard.dismiss()
    const answer = await whileLoading(() => bindPhone(form.code, form.phone, bizId))
    // Cleared before the answers are told apart, so the captcha is empty after a refusal, too. The
    // code is still in the form after 201 or 500.
    change({ captcha: '' })
    if (answer === 201) return showMsg('验证码错误')
    if (answer === 500) return showMsg('该手机号已被绑定过')
    change({ code: '' })
    showMsg(t('user_setting_bind_success'))
    leave()
  }
  return (
    <FormPage title="手机绑定" onSubmit={submit} testID="reset-phone">
      <PhoneProofFields {...fields} submit={submit} />
      <Button title="绑定" onPress={submit} testID="reset-phone-submit" />
    </FormPage>
  )
}
