import { type TextKey, t } from './i18n'

/** A failure that the user can do something about. */
export class ToldFailure extends Error {
  constructor(
    readonly reason: TextKey,
    message: string = reason,
  ) {
    super(message)
  }
}

/** The browser's storage, the SQL engine (10 and 13) and the phones' files say it each in their way. */
const DEVICE_IS_FULL =
  /QuotaExceeded|disk I\/O error|disk is full|ENOSPC|no space left|out of space|not enough space/i

/** Outside services have errors of their own. */
const isAccountFull = (error: unknown): boolean =>
  error instanceof Error && error.name === 'HttpError' && 'status' in error && error.status === 413

/**
 * The text that tells what to do: when a device, or an account on the server, has no room left, or a
 * row has become too large. Nothing for any other failure; the screen then says what has failed.
 */
export function knownReason(error: unknown): TextKey | undefined {
  if (error instanceof ToldFailure) return error.reason
  if (DEVICE_IS_FULL.test(String(error))) return 'device_full'
  return isAccountFull(error) ? 'account_full' : undefined
}

/** The same as the text itself, with another one for all other failures. */
export function failureText(error: unknown, otherwise: string): string {
  const reason = knownReason(error)
  return reason ? t(reason) : otherwise
}
