import type { Database } from '@/db/database'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { ACCOUNTS, type Account, accountOf, ImportRun } from './run'

/**
 * How an import is written. Each service has a folder here with an engine of its own:
 *
 *     const engine = new ImportEngine<DoubanSyncState>({ running: false, stage: 'idle', ... })
 *     export const getDoubanSyncState = engine.get
 *     export const subscribeDoubanSync = engine.subscribe
 *     export const startDoubanSync = (database: Database, mode = 'auto') =>
 *       engine.start({ database, account: 'doubanUserId', first: 'checking' }, async (run) => {
 *         const list = await run.ask(() => getDoubanInterests(run.account, ...))
 *         engine.change({ stage: 'saving' })
 *         await run.write((rows) => ...)
 *         await run.storeSettings({ doubanLastSyncAt: ... })
 *         return result
 *       })
 *
 * The rules that all of them follow:
 * - Requests and waits go through `run.ask` and `run.wait`, which end the run once the user or the
 *   account is another; what is stored at the end goes through `run.storeSettings`.
 * - Only `run.write` touches the record: see `ImportRows`. What was read before it is old by then.
 *   It writes a few dozen works at a time, so that a run that is killed has kept what it had, and the
 *   app answers meanwhile.
 * - Ids come from `nameId`, with the uid in the name: two accounts of a device may import the same.
 * - Nothing is read to its end by a number that the service tells: a page without news ends it, too.
 * - What is known again by more than its id, such as a title, is found beforehand and read again by its id
 *   within the write.
 * - Failures go through `logFailure`; they may hold keys.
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
  /** While the service makes us wait: when the run goes on, in milliseconds. */
  resumesAt?: number
}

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
  /** Nobody waits for it: it shows no messages. */
  automatic?: boolean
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
    while (this.slot) await this.slot.end.catch(() => {})
  }

  readonly change = (patch: Partial<S>): void => {
    this.present = { ...this.present, ...patch }
    for (const listener of [...this.listeners]) listener(this.get())
  }

  async start<R>(options: Start<S, R>, work: (run: ImportRun) => Promise<R>): Promise<R> {
    const { kind = 'sync' } = options
    while (this.slot) {
      const { run, end } = this.slot
      // Only one kind of work has this kind of result.
      if (this.slot.kind === kind && !run.isOver) return end as Promise<R>
      await end.catch(() => {})
    }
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
    try {
      await run.begin()
      const result = await work(run)
      end = last(result)
      return result
    } catch (error) {
      end = { stage: 'failed', error }
      throw error
    } finally {
      run.end()
      this.slot = undefined
      this.report({ ...end, running: false, resumesAt: undefined })
    }
  }
}
