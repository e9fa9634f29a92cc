import { t } from '@/i18n/i18n'
import { store } from '@/state/store'
import { type UserConfig, userConfigAtom } from '@/state/user-config'
import { userInfoAtom } from '@/state/user-info'
import { showMsg } from '@/utils/toast'
import { mayWrite, syncFailure } from './can-write'
import type { Database } from './database'
import { TABLE_NAMES } from './schema'
import { pull } from './sync/pull'
import { hasUnsentRows, push } from './sync/push'
import { followRenamed, settleRenamed } from './sync/renamed'
import { SyncRun } from './sync/run'

export { setSyncTransport } from './sync/run'

export type SyncResult =
  | { success: true; hasChanges: boolean }
  | { success: false; reason?: 'sync_in_progress'; error?: unknown }

/**
 * Other devices may push between our pull and our push, long records a hundred times. But a refusal
 * without any news is a fault.
 */
const MOST_IDLE_ROUNDS = 8

let running: { run: SyncRun; end: Promise<SyncResult> } | undefined
/** What follows a good run: see `onUnsentRows`. */
const looks = new Set<() => void>()

const setStatus = (syncStatus: UserConfig['syncStatus']): void =>
  store.set(userConfigAtom, { syncStatus })

async function exchange(run: SyncRun, replace: boolean): Promise<boolean> {
  let hasChanges = false
  let whole = replace
  await settleRenamed(run.database, run.owner)
  for (let idle = 0; idle < MOST_IDLE_ROUNDS; idle += 1) {
    const pulled = await pull(run, whole)
    await followRenamed(run.database, run.owner)
    const pushed = await push(run)
    hasChanges ||= pulled || pushed.any
    if (!pushed.refused) return hasChanges
    whole = false
    if (pulled || pushed.any) idle = 0
  }
  throw new Error('the server refused every push')
}

async function perform(run: SyncRun, replace: boolean): Promise<SyncResult> {
  // Without a network every change would bring the same message, over that of the change itself.
  const known = mayWrite() ? undefined : syncFailure()
  setStatus(1)
  try {
    const hasChanges = await exchange(run, replace)
    run.check()
    store.set(userConfigAtom, { syncStatus: 0, syncedUid: run.owner })
    return { success: true, hasChanges }
  } catch (error) {
    // Nobody waits any more for the record of a user who has left.
    const wanted = !run.stopped && store.get(userInfoAtom).uid === run.owner
    store.set(userConfigAtom, { syncStatus: wanted ? -1 : 0, syncError: error })
    if (wanted) {
      console.warn('[sync]:', error)
      if (known !== syncFailure()) showMsg(t(syncFailure()))
    }
    return { success: false, error }
  }
}

/**
 * Brings the owner's rows and the server's into step. One run at a time: a second call is answered
 * at once (`syncInTurn` waits), but a run for another user or another database takes the place of the
 * present one.
 */
export async function nmSync(
  database: Database,
  owner: string,
  replace = false,
): Promise<SyncResult> {
  const before = running
  if (before?.run.database === database && before.run.owner === owner) {
    return { success: false, reason: 'sync_in_progress' }
  }
  if (!owner) return { success: false, error: new Error('nobody is signed in') }
  before?.run.stop()
  const run = new SyncRun(database, owner)
  const end = (before?.end ?? Promise.resolve()).then(() => perform(run, replace))
  const present = { run, end }
  running = present
  const result = await end
  if (running === present) {
    running = undefined
    if (result.success) for (const look of looks) look()
  }
  return result
}

/**
 * Waits for the run that is on, then syncs: after a success the server has all that was written before
 * the call. For whoever goes on with rows that the server must know.
 */
export async function syncInTurn(
  database: Database,
  owner: string,
  replace = false,
): Promise<SyncResult> {
  for (;;) {
    const result = await nmSync(database, owner, replace)
    if (result.success || result.reason !== 'sync_in_progress') return result
    await running?.end
    // Another call would end the sync of whoever uses the app now.
    if (running && running.run.owner !== owner) {
      return { success: false, error: new Error('another user has signed in') }
    }
  }
}

/**
 * For whoever compares with all of the record and then writes for a long time: it is here as the server
 * has it, and may be written. A device that has had it before needs no sync for that, unless one failed.
 */
export async function haveWholeRecord(database: Database, owner: string): Promise<void> {
  const isOwn = running?.run.owner === owner
  const before = await running?.end
  if (store.get(userConfigAtom).syncedUid === owner && mayWrite()) return
  // A server that was silent just now would be waited for a second time.
  const result = isOwn && before && !mayWrite() ? before : await syncInTurn(database, owner)
  if (!result.success) throw new Error('the record is not in step with the server')
}

/**
 * Ends the present run, for whoever is about to close the database or to forget one owner. A run for
 * somebody else is waited for: it may itself wait for the owner's to end.
 */
export async function stopSync(owner = running?.run.owner): Promise<void> {
  if (running?.run.owner === owner) running?.run.stop()
  await running?.end
}

/**
 * For whoever puts other rows in the place of the owner's, from within that write: nothing of the
 * present run gets into the store after it.
 */
export function dropSync(owner: string): void {
  if (running?.run.owner === owner) running.run.stop()
  store.set(userConfigAtom, { syncedUid: undefined })
}

/**
 * Calls `start` when the owner's rows hold changes that no sync is about to send. What a sync itself
 * writes is never unsent, so that it does not start the next one; a failed sync waits for the next
 * change.
 */
export function onUnsentRows(database: Database, owner: string, start: () => void): () => void {
  const look = async () => {
    // A run that is under way sends them, and there is another look at its end.
    if (running || !(await hasUnsentRows(database, owner))) return
    if (!running && looks.has(check)) start()
  }
  const check = () =>
    void look().catch((error: unknown) => {
      if (!database.closed) console.error('[unsent rows]:', error)
    })
  const stop = database.onChange(TABLE_NAMES, check)
  looks.add(check)
  return () => {
    stop()
    looks.delete(check)
  }
}
