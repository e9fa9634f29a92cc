import type { Envelope } from '@/types/server'
import { expectAnswer, get, post } from './client'
import { AT_A_FORM, ONCE_AT_A_FORM } from './exchange'
import { digestPassword } from './password'

interface PhoneProof {
  phone: string
  password: string
  /** The ticket of the SMS; missing when none was sent. */
  bizId?: string
  code: string
}

const FAILED: Envelope = { code: 500 }

const sendDigested = async (path: string, form: PhoneProof): Promise<Envelope> => {
  const body = { ...form, password: digestPassword(form.password) }
  const answer = await post(path, body, ONCE_AT_A_FORM).catch(() => null)
  return answer ?? FAILED
}

/** Code 204: the phone has an account already. */
export const register = (form: PhoneProof & { nickname: string }): Promise<Envelope> =>
  sendDigested('user/register', form)

/** Code 203: the phone has no account. */
export const forgotPassword = (form: PhoneProof): Promise<Envelope> =>
  sendDigested('user/forgot-password', form)

/** Answers the ticket that goes back with the code of the SMS, or false. */
export async function sendVerifyCode(phone: string): Promise<string | false> {
  const answer = await get<Envelope<string>>('user/verifycode', { phone }, AT_A_FORM).catch(
    () => null,
  )
  return (answer?.code === 200 && answer.data) || false
}

/** The token goes back with the code of the e-mail. */
export const sendEmailCode = async (email: string): Promise<{ token?: string }> =>
  expectAnswer(await post<{ token?: string }>('email/code', { email }, AT_A_FORM))

export const emailResetPassword = async (
  email: string,
  code: string,
  token: string,
  password: string,
): Promise<Envelope> =>
  expectAnswer(
    await post(
      'email/reset-password',
      { email, code, token, new_password: digestPassword(password) },
      ONCE_AT_A_FORM,
    ),
  )
