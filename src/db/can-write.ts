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

/** Ends whatever needed to write and may not; its text says why. */
export class SyncFailed extends ToldFailure {
  constructor() {
    super(syncFailure(), 'sync error')
  }
}

/**
 * Whether the user may write just now; if not, the reason is told and a sync begins. A deletion `makesRoom`:
 * that is allowed also after a sync that failed for want of room.
 */
export function canWriteToDatabase({ makesRoom = false } = {}): boolean {
  const reason = syncFailure()
  if (mayWrite() || (makesRoom && reason !== 'person_sync_fail')) return true
  showMsg(t(reason))
  onRefused?.()
  return false
}
