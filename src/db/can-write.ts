import { type TextKey, t } from '@/i18n/i18n'
import { knownReason, ToldFailure } from '@/i18n/known-reason'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'
import { showMsg } from '@/utils/toast'

let onRefused: (() => void) | null = null

/** The shell syncs after a refusal, so that the next write need not be refused. */
export function setRefusalListener(listener: (() => void) | null): void {
  onRefused = listener
}

/** After a failed sync new records and notes wait for the next good one. */
export const mayWrite = (): boolean => store.get(userConfigAtom).syncStatus !== -1

/** What the user reads of the last failed sync. */
export const syncFailure = (): TextKey =>
  knownReason(store.get(userConfigAtom).syncError) ?? 'person_sync_fail'

/** For whoever must end when writing is refused, and then tells why once more. */
export class SyncFailed extends ToldFailure {
  constructor() {
    super(syncFailure(), 'sync error')
  }
}

/**
 * The same for what the user does: a refusal is told. Where there is no room left, what makes some is
 * always allowed.
 */
export function canWriteToDatabase({ makesRoom = false } = {}): boolean {
  const reason = syncFailure()
  if (mayWrite() || (makesRoom && reason !== 'person_sync_fail')) return true
  showMsg(t(reason))
  onRefused?.()
  return false
}
