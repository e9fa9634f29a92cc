import { useState } from 'react'
import { useText } from '@/i18n/i18n'
import { sendEmailCode } from '@/services/registration'
import { isEmail } from '@/utils/contact'
import { showMsg, whileLoading } from '@/utils/toast'
import type { EmailForm } from './forms'
import { useForm } from './useForm'

/** A form that proves an e-mail address by a code. */
export function useEmailForm<Form extends EmailForm>(empty: Form) {
  const t = useText()
  const fields = useForm(empty)
  const { email } = fields.form
  /** Goes back to the server with the code. */
  const [token, setToken] = useState('')

  const sendCode = async (): Promise<boolean> => {
    if (!fields.isRight([['email', !isEmail(email), 'login_email_required']])) return false
    const answer = await whileLoading(() => sendEmailCode(email)).catch(() => null)
    if (answer) setToken(answer.token ?? '')
    else showMsg(t('login_email_send_fail'))
    return answer !== null
  }
  return { ...fields, token, sendCode }
}
