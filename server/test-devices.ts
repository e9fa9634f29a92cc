import { existsSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { onTestFinished, vi } from 'vitest'
import type { Database } from '@/db/database'
import type { Row, TableName } from '@/db/schema'
import type { SyncResult } from '@/db/sync'
import type { SqlConnection, SqlValue } from '@/platform/sqlite'
import type { TokenGrant } from '@/types/server'
import { createServer } from './server.js'
import { DEV_KEY, OUTBOX } from './test-server.js'

// Each device has files of its own, which go when the process ends.
process.setMaxListeners(0)

/** A disk in memory, where there is one: these tests would spend most of their time on a real one. */
const DISK = existsSync('/dev/shm') ? '/dev/shm' : tmpdir()

/** A folder of its own for one test. */
export function testFolder(): string {
  const folder = mkdtempSync(join(DISK, 'nomra-sync-'))
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }))
  return folder
}

export type Send = <T>(path: string, body: object, token?: string) => Promise<T>

/** What can happen to a request on its way. */
export type Way = <T>(send: () => Promise<T>) => Promise<T>

/**
 * A server without sockets: the order of events depends on the test alone, so that a run can be
 * repeated.
 */
export async function startSyncServer(folder = testFolder()) {
  let time = Date.now()
  const server = await createServer({ folder, now: () => time++, print: () => {}, devKey: DEV_KEY })
  onTestFinished(() => server.close())

  const send: Send = async (path, body, token = '') => {
    const response = await server.inject({
      method: 'POST',
      url: `/api/${path}`,
      headers: { Authorization: token },
      payload: body,
    })
    if (response.statusCode !== 200) throw new Error(`${path}: ${response.body}`)
    return response.json()
  }

  const enter = async (email: string): Promise<{ uid: string; token: string }> => {
    const { token } = await send<{ token: string }>('email/code', { email })
    const outbox: { to: string; code: string }[] = (await server.inject(OUTBOX)).json()
    const code = outbox.find(({ to }) => to === email)?.code
    const grant = await send<TokenGrant>('email/token', { email, token, code })
    return { uid: grant.properties.id, token: grant.access_token }
  }

  return { folder, send, enter, close: () => server.close() }
}

export type Account = { uid: string; token: string }

/** Fresh ones at every call. */
async function loadModules() {
  vi.resetModules()
  return {
    ...(await import('@/db/archive')),
    ...(await import('@/db/database')),
    ...(await import('@/db/labels')),
    ...(await import('@/db/migrations')),
    ...(await import('@/db/sync')),
    ...(await import('@/db/sync/push')),
    ...(await import('@/db/user-record')),
    ...(await import('@/platform/files')),
    ...(await import('@/platform/kv-store')),
    ...(await import('@/platform/sqlite.node')),
    ...(await import('@/state/note-draft')),
    ...(await import('@/state/store')),
    ...(await import('@/state/user-config')),
    ...(await import('@/state/user-info')),
    ...(await import('@/state/user-setting')),
    ...(await import('@/utils/toast')),
  }
}

const isText = (value: unknown): value is string => typeof value === 'string'

/** One device after the other, or they would share some of their modules. */
let loading: Promise<unknown> = Promise.resolve()

/** The real store and sync of one device, with modules of its own as in a process of its own. */
export class TestDevice {
  private readonly folder = testFolder()
  private death: Promise<'died'> = new Promise(() => {})
  private stepsLeft = Number.POSITIVE_INFINITY
  /** The most characters that were read at once. */
  largestRead = 0
  modules!: Awaited<ReturnType<typeof loadModules>>
  database!: Database

  constructor(
    private readonly send: Send,
    /** Whoever is signed in. */
    public account: Account,
    private readonly way: Way = (request) => request(),
  ) {}

  /** Also after a death: the database file is as that left it. */
  async start(): Promise<this> {
    const modules = loading.then(loadModules)
    loading = modules
    this.modules = await modules
    const { Database, migrate, openSqlite, setSqliteFolder, setSyncTransport } = this.modules
    setSqliteFolder(this.folder)
    const connection = await openSqlite('NmData')
    await migrate(connection)
    this.database = new Database(this.mortal(connection))
    setSyncTransport({
      sync: (body) => this.way(() => this.send('sync', body, this.account.token)),
      push: (body) => this.way(() => this.send('push', body, this.account.token)),
    })
    await this.signIn(this.account)
    return this
  }

  async signIn(account: Account): Promise<void> {
    this.account = account
    await this.modules.store.set(this.modules.userInfoAtom, { uid: account.uid })
  }

  /** The app is killed after so many steps of the database, be it in the middle of a transaction. */
  dieAfter(steps: number): void {
    this.stepsLeft = steps
  }

  private mortal(connection: SqlConnection): SqlConnection {
    let alive = true
    let die = (): void => {}
    this.stepsLeft = Number.POSITIVE_INFINITY
    this.death = new Promise((resolve) => {
      die = () => resolve('died')
    })
    const step = async <T>(work: () => Promise<T>): Promise<T> => {
      this.stepsLeft -= 1
      if (alive && this.stepsLeft < 0) {
        alive = false
        await connection.close()
        die()
      }
      // A dead process waits for nothing.
      return alive ? work() : new Promise<T>(() => {})
    }
    return {
      all: async <T>(sql: string, values?: readonly SqlValue[]) => {
        const rows = await step(() => connection.all<T>(sql, values))
        const texts = rows.flatMap((row) => Object.values(row ?? {})).filter(isText)
        const characters = texts.reduce((sum, text) => sum + text.length, 0)
        this.largestRead = Math.max(this.largestRead, characters)
        return rows
      },
      run: (sql, values) => step(() => connection.run(sql, values)),
      close: () => step(() => connection.close()),
    }
  }

  /** What comes of it, unless the app dies before. */
  outcome<T>(work: Promise<T>): Promise<T | 'died'> {
    return Promise.race([work, this.death])
  }

  sync(replace = false): Promise<SyncResult | 'died'> {
    return this.outcome(this.modules.nmSync(this.database, this.account.uid, replace))
  }

  hasUnsentRows(): Promise<boolean> {
    return this.modules.hasUnsentRows(this.database, this.account.uid)
  }

  rows<T extends TableName>(table: T): Promise<Row<T>[]> {
    return this.database.raw(
      `SELECT * FROM ${table} WHERE owner = ? AND _status != 'deleted' ORDER BY id`,
      [this.account.uid],
    )
  }
}
