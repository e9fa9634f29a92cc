import { t } from '@/i18n/i18n'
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

/** The same for what the user does: a refusal is told. */
export function canWriteToDatabase(): boolean {
  if (mayWrite()) return true
  showMsg(t('person_sync_fail'))
  onRefused?.()
  return false
}
