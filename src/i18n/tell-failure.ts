import { showMsg } from '@/utils/toast'
import { type TextKey, t } from './i18n'
import { knownReason } from './known-reason'

/** Logs a failure under its name and tells the user what to do about it, or else what has failed. */
export function tellFailure(name: string, error: unknown, otherwise: TextKey): void {
  console.warn(`[${name}]:`, error)
  showMsg(t(knownReason(error) ?? otherwise))
}
