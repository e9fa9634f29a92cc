import type { Database } from '@/db/database'
import { haveWholeRecord } from '@/db/sync'
import { type ImportSetting, importSettingAtom } from '@/state/import-settings'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { batches } from '@/utils/lists'
import { ImportRows } from './rows'

/** The settings that name an account, with what is said without one. */
export const ACCOUNTS = {
  doubanUserId: 'douban user id is not configured',
  letterboxdUsername: 'letterboxd username is not configured',
  wereadApiKey: 'WeRead API Key is not configured',
}
export type Account = keyof typeof ACCOUNTS

/** The account that a setting names; empty for none. */
export const accountOf = (name: Account): string =>
  (store.get(importSettingAtom)[name] ?? '').trim()

/** How many works are written at once. */
const PART = 50

/** A wait that the user should be told of. */
export const LONG_WAIT_MS = 5000

/** Nothing has failed, and nobody waits for the import any more. */
export class ImportGivenUp extends Error {
  override name = 'ImportGivenUp'
}

/** After every wait before a run: what one user has asked for must not come to the next one. */
export function stayWith(uid: string): void {
  if (store.get(userInfoAtom).uid !== uid) throw new ImportGivenUp('the user is another')
}

/** One import for one user and one account. It ends when either becomes another. */
export class ImportRun {
  readonly uid = store.get(userInfoAtom).uid
  readonly account: string
  private readonly stops: (() => void)[] = []
  private over = false
  private shownWait: number | undefined
  /** What ends each wait, and until when it lasts. */
  private readonly waits = new Map<() => void, number>()

  constructor(
    private readonly options: {
      database: Database
      account?: Account
      restores?: boolean
    },
    private readonly tellWait: (until: number | undefined) => void,
  ) {
    const { account } = options
    this.account = account ? accountOf(account) : ''
    const look = () => {
      const isSame = store.get(userInfoAtom).uid === this.uid
      if (isSame && (!account || accountOf(account) === this.account)) return
      this.over = true
      for (const end of this.waits.keys()) end()
    }
    this.stops.push(store.sub(userInfoAtom, look), store.sub(importSettingAtom, look))
  }

  get isOver(): boolean {
    return this.over
  }

  private check(): void {
    if (this.over) throw new ImportGivenUp('the user or the account is another')
  }

  /**
   * The import compares with the record, so all of it must be here. Whether it may write is asked but once:
   * a sync that fails later must not throw away the work of minutes.
   */
  async begin(): Promise<void> {
    if (!this.uid) throw new Error('nobody is signed in')
    await haveWholeRecord(this.options.database, this.uid)
    this.check()
  }

  /** For what follows the record or the settings as long as the run lasts. */
  atEnd(stop: () => void): void {
    this.stops.push(stop)
  }

  end(): void {
    for (const stop of this.stops) stop()
  }

  /** For every request: what comes after the run's end is not used. */
  async ask<T>(question: () => Promise<T>): Promise<T> {
    this.check()
    const answer = await question()
    this.check()
    return answer
  }

  /** Between two requests, and as the pause of a client that was refused. */
  readonly wait = async (ms: number): Promise<void> => {
    this.check()
    await new Promise<void>((resolve) => {
      const end = () => {
        clearTimeout(timer)
        this.waits.delete(end)
        this.showWaits()
        resolve()
      }
      const timer = setTimeout(end, ms)
      this.waits.set(end, ms < LONG_WAIT_MS ? 0 : Date.now() + ms)
      this.showWaits()
    })
    this.check()
  }

  private showWaits(): void {
    const until = Math.max(0, ...this.waits.values()) || undefined
    if (until !== this.shownWait) this.tellWait(until)
    this.shownWait = until
  }

  /**
   * All of the work or, when it fails, nothing. Inside, wait for the rows alone: a request would keep
   * everybody from the record.
   */
  write<T>(work: (rows: ImportRows) => Promise<T>): Promise<T> {
    const { database, restores = false } = this.options
    return database.write(async (writer) => {
      this.check()
      const rows = new ImportRows(writer, this.uid, restores)
      const answer = await work(rows)
      await rows.flush()
      return answer
    })
  }

  /** The same for a long list, a few dozen entries at a time; `tell` hears how many are through. */
  async writeEach<T>(
    list: readonly T[],
    work: (rows: ImportRows, part: readonly T[]) => Promise<void>,
    tell = (_done: number) => {},
  ): Promise<void> {
    let done = 0
    for (const part of batches(list, PART)) {
      await this.write((rows) => work(rows, part))
      done += part.length
      tell(done)
    }
  }

  /** Watermarks and times, of this user and account alone. */
  async storeSettings(patch: ImportSetting): Promise<void> {
    this.check()
    await store.set(importSettingAtom, patch)
  }
}
