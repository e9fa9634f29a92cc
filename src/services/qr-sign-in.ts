import type { TextKey } from '@/i18n/i18n'
import { textOf } from '@/utils/text'
import { post } from './client'
import { AT_A_FORM, HttpError, logFailure, type Refusal } from './exchange'

/** Where a sign-in was asked for; any member may be missing. */
interface QrScanAnswer {
  client_ip?: string
  client_ua?: string
  /** Seconds. */
  expires_in?: number
}

async function send<T extends object>(step: string, ticket: string): Promise<T> {
  const answer = await post<T>(`qrlogin/${step}`, { ticket }, AT_A_FORM)
  // The server never got to it. There is nothing that a user could be told about the reason.
  if (answer === null) throw new Error()
  return answer
}

/** Tells the server that this user has the code of another device in front of them. */
export const scanQrTicket = (ticket: string): Promise<QrScanAnswer> => send('scan', ticket)

/** Signs the other device in as this user. */
export async function confirmQrTicket(ticket: string): Promise<void> {
  try {
    await send('confirm', ticket)
  } catch (error) {
    logFailure('QR sign-in', error)
    throw error
  }
}

export async function rejectQrTicket(ticket: string): Promise<void> {
  await send('reject', ticket)
}

/** What the server has said with a refusal; empty when it said nothing legible. */
export function readErrorBody(error: unknown): Pick<Refusal, 'msg' | 'message'> {
  if (!(error instanceof HttpError)) return {}
  const { msg, message } = error.body
  return { msg: textOf(msg) || undefined, message: textOf(message) || undefined }
}

const CONFIRM_ERRORS: readonly [status: number, texts: readonly string[], key: TextKey][] = [
  [410, ['expired'], 'qrlogin.confirm.errors.expired'],
  [409, ['wrong state', 'state conflict'], 'qrlogin.confirm.errors.state_changed'],
  [403, ['forbidden'], 'qrlogin.confirm.errors.forbidden'],
]

/** Why the other device was not signed in. */
export function getQrLoginConfirmErrorKey(error: unknown): TextKey {
  const { msg, message } = readErrorBody(error)
  const status = error instanceof HttpError && error.status
  const own = error instanceof Error ? error.message : ''
  const text = (msg ?? message ?? own).toLowerCase()
  const found = CONFIRM_ERRORS.find(
    ([code, texts]) => code === status || texts.some((part) => text.includes(part)),
  )
  return found?.[2] ?? 'qrlogin.confirm.errors.default'
}
