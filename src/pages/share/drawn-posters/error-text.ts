/*
 * Turns a failed drawing into a message for the user, trying a cancelled request first, then other
 * known reasons, then the service's own error codes.
 */
import type { TextKey, Translate } from '@/i18n/i18n'
import { knownReason } from '@/i18n/known-reason'
import { ImageServiceError, type ImageServiceErrorCode } from '@/services/image-service/models'

/**
 * The Record type demands an entry for each code, so a new code without a text fails to compile.
 */
const TEXTS: Record<ImageServiceErrorCode, TextKey> = {
  auth: 'share_calendar_ai_error_auth',
  model: 'share_calendar_ai_error_model',
  too_large: 'share_calendar_ai_error_too_large',
  rate_limit: 'share_calendar_ai_error_rate_limit',
  invalid_base_url: 'share_calendar_ai_error_base_url',
  incompatible_response: 'share_calendar_ai_error_response',
  request: 'share_calendar_ai_error_request',
}

/** Why there is no poster, in our words and then in those of the service. */
export function getImageServiceErrorText(error: unknown, t: Translate): string {
  if (error instanceof Error && error.name === 'AbortError') return t('share_calendar_ai_cancelled')
  if (!(error instanceof ImageServiceError)) {
    return t(knownReason(error) ?? 'share_calendar_ai_error_request')
  }
  // Without a providerMessage, filter leaves one part and no trailing line break.
  return [t(TEXTS[error.message]), error.providerMessage].filter(Boolean).join('\n')
}
