import { type TextKey, t } from '@/i18n/i18n'
import { HttpError } from '@/services/exchange'
import { showMsg, whileLoading } from '@/utils/toast'

/** What a failure with a code says: a server that was not heard has not refused it. */
export const codeFailure = (error: unknown): TextKey =>
  error instanceof HttpError && error.status < 500 ? 'login_code_invalid' : 'login_email_send_fail'

/** Does what may fail in front of the user, who is told so then. Answers whether it is done. */
export async function attempt(
  work: () => Promise<unknown>,
  failure: TextKey | ((error: unknown) => TextKey),
): Promise<boolean> {
  try {
    await whileLoading(work)
    return true
  } catch (error) {
    // The message only: an address may hold a key.
    console.warn('[account]:', error instanceof Error ? error.message : 'failed')
    showMsg(t(typeof failure === 'function' ? failure(error) : failure))
    return false
  }
}
