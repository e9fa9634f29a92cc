import type { Database } from '@/db/database'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { ACCOUNTS, type Account, accountOf, ImportRun, stayWith } from './run'

/**
 * How an import is written. Each service has a folder here, and `douban` shows how it looks:
 *
 * - `state.ts` holds the engine's state, which the pages follow, and nothing heavy.
 * - `engine.ts` has the run: `engine.start(options, async (run) => result)`. Before the work begins, the
 *   whole record is here and may be written. The state says at once that it runs, and at the end how it
 *   went; in between the work tells its stages with `engine.change`.
 * - `apply.ts` says what the entries make of the rows.
 * - The automatic run stands in `automatic.ts`, its settings in `due.ts`.
 *
 * The rules that all of them follow:
 * - A run belongs to one user and one account. Requests and waits go through `run.ask` and `run.wait`,
 *   which end it once either is another, and so does `run.storeSettings`, for watermarks and times.
 *   Import settings are read from `importSettingAtom` alone: another user has others. What else is kept for
 *   a user stands in the store under a key `user_<uid>_…`.
 * - Clients take `run.wait` for their pauses, so that the page can show a long one.
 * - Only `run.write` and `run.writeEach` touch the record: see `ImportRows`. What was read before is old by
 *   then. What is known again by more than its id, such as a title, is found beforehand and read again by
 *   its id within the write. A long list is written part by part: a run that is killed keeps what it had.
 * - A work may be there already, from a search or from another service: `KnownWorks` finds it, and the
 *   service's number is kept beside the row's own.
 * - Ids come from `nameId`, with the uid in the name: two accounts of a device may import the same work.
 * - What the user has deleted comes back only in a run that `restores`: one that brings in everything.
 * - Nothing is read on and on because a service says that there is more: a page without news is the last.
 * - An answer of another kind than expected is a failure, never an empty list.
 * - Failures go through `logFailure`; they may hold keys. Feeds are read by `readFeed`, plain texts become
 *   notes by `noteOf`.
 *
 * The pages stand in `pages/import`, made of its `kit`.
 */
export interface ImportCounters {
  added: number
  updated: number
  skipped: number
  /** Notes written. */
  feedsAdded: number
}

export interface ImportState<Stage extends string = string, Result = unknown> {
  running: boolean
  stage: Stage | 'idle' | 'failed'
  current: number
  total: number
  /** Of the last run, if it ended well. */
  result?: Result
  /** Of the last run, if it failed. */
  error?: unknown
  /** The record itself is still on its way from the app's server. */
  isSyncing?: boolean
  /** While the service makes us wait: when the run goes on, in milliseconds. */
  resumesAt?: number
}

/** What an engine tells before its first run. */
export const IDLE = { running: false, stage: 'idle', current: 0, total: 0 } as const

/** Nobody is told of a shorter wait. */
const UNSEEN_MS = 500

interface Start<S extends ImportState, R> {
  database: Database
  /** The setting that names whose history comes in; an archive has none. */
  account?: Account
  /** What the run begins with, besides no progress, result or error. */
  first: Partial<S> & Pick<S, 'stage'>
  /** What a good end makes of the state. */
  last: (result: R) => Partial<S> & Pick<S, 'stage'>
  /**
   * Calls for the same kind of work join the run that is on; others wait for its end.
   */
  kind?: string
  /** Whether what the user has deleted comes in again. */
  restores?: boolean
}

export class ImportEngine<S extends ImportState> {
  private readonly listeners = new Set<(state: S) => void>()
  private present: S
  /** Another user is not shown how the import went. */
  private owner = ''
  private slot?: { kind: string; run: ImportRun; end: Promise<unknown> }

  constructor(private readonly initial: S) {
    this.present = initial
  }

  readonly get = (): S => (this.owner === store.get(userInfoAtom).uid ? this.present : this.initial)

  /** The listener gets the present state at once. Answers how to stop. */
  readonly subscribe = (listener: (state: S) => void): (() => void) => {
    this.listeners.add(listener)
    listener(this.get())
    return () => this.listeners.delete(listener)
  }

  /** Resolves once nothing runs: for who has an archive or another account in hand. */
  readonly ended = async (): Promise<void> => {
    const { uid } = store.get(userInfoAtom)
    while (this.slot) await this.slot.end.catch(() => {})
    stayWith(uid)
  }

  readonly change = (patch: Partial<S>): void => {
    this.present = { ...this.present, ...patch }
    for (const listener of [...this.listeners]) listener(this.get())
  }

  async start<R>(options: Start<S, R>, work: (run: ImportRun) => Promise<R>): Promise<R> {
    const { kind = 'sync' } = options
    const { uid } = store.get(userInfoAtom)
    while (this.slot) {
      const { run, end } = this.slot
      // Only one kind of work has this kind of result.
      if (this.slot.kind === kind && !run.isOver) return end as Promise<R>
      await end.catch(() => {})
    }
    stayWith(uid)
    if (options.account && !accountOf(options.account)) this.refuse(ACCOUNTS[options.account])
    const run = new ImportRun(options, (resumesAt) => this.report({ resumesAt }))
    const end = this.perform(run, options, work)
    this.slot = { kind, run, end }
    return end
  }

  /** Never shown as running. */
  private refuse(message: string): never {
    const error = new Error(message)
    this.owner = store.get(userInfoAtom).uid
    this.present = this.initial
    this.report({ stage: 'failed', error })
    throw error
  }

  /** What all engines have in common is known to be in their states. */
  private report(patch: Partial<ImportState>): void {
    this.change(patch as Partial<S>)
  }

  private async perform<R>(
    run: ImportRun,
    { first, last }: Start<S, R>,
    work: (run: ImportRun) => Promise<R>,
  ): Promise<R> {
    this.owner = run.uid
    this.present = { ...this.initial, ...first, running: true }
    this.report({})
    let end: Partial<ImportState> = {}
    const told = setTimeout(() => this.report({ isSyncing: true }), UNSEEN_MS)
    try {
      await run.begin().finally(() => clearTimeout(told))
      if (this.present.isSyncing) this.report({ isSyncing: undefined })
      const result = await work(run)
      end = last(result)
      return result
    } catch (error) {
      end = { stage: 'failed', error }
      throw error
    } finally {
      run.end()
      this.slot = undefined
      this.report({ ...end, running: false, isSyncing: undefined, resumesAt: undefined })
    }
  }
}
