import { t } from '@/i18n/i18n'
import { HttpError } from '@/services/exchange'
import { readErrorBody } from '@/services/qr-sign-in'

/** What the alert says about a failed scan besides its title. */
export function getErrorMessage(error: unknown): string | undefined {
  if (error instanceof HttpError && Object.keys(error.body).length > 0) {
    const { msg, message } = readErrorBody(error)
    return msg ?? message
  }
  const own = error instanceof Error && !(error instanceof HttpError) ? error.message : ''
  return own || t('qrlogin.scan.retry')
}
