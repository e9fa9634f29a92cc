import { useRef, useState } from 'react'
import { useText } from '@/i18n/i18n'
import { sendVerifyCode } from '@/services/registration'
import { showMsg, whileLoading } from '@/utils/toast'
import type { Circumstances, PhoneProof, Rule } from './forms'
import { useForm } from './useForm'
import type { VerificationCodeHandle } from './VerificationCode'

/** A form that ends with the proof of a phone number: a picture code, then the code of an SMS. */
export function usePhoneForm<Form extends PhoneProof>(
  empty: Form,
  rulesOf: (form: Form, circumstances: Circumstances) => Rule<Form>[],
) {
  const t = useText()
  const { isRight, ...fields } = useForm(empty)
  const { form } = fields
  /** Goes back to the server with the code of the SMS. */
  const [bizId, setBizId] = useState<string>()
  const captcha = useRef<VerificationCodeHandle>(null)

  const isComplete = (withCode = true): boolean => {
    const captchaIsRight = captcha.current?.check(form.captcha) ?? false
    return isRight(rulesOf(form, { captchaIsRight, withCode }))
  }

  const sendCode = async (): Promise<boolean> => {
    if (!isComplete(false)) return false
    const ticket = await whileLoading(() => sendVerifyCode(form.phone))
    if (ticket) setBizId(ticket)
    showMsg(t(ticket ? 'register_verify_code_send' : 'register_verify_code_send_error'))
    return ticket !== false
  }

  return { ...fields, isComplete, sendCode, bizId, captcha }
}
