import { kvStore } from '@/platform/kv-store'
import { openSqlite, type SqlConnection, setAsideSqlite } from '@/platform/sqlite'
import { Database } from './database'
import { migrate } from './migrations'
import { rescueUnsent } from './rescue'

export const dbName = 'NmData'

/** What the engine says of a file whose content is no database any more. */
const isDamage = (error: unknown): boolean =>
  /malformed|not a database|corrupt/i.test(String(error))

/** Without it, damage would show only to whoever reads there. What it reads, the first screen needs. */
export async function checkContent(connection: SqlConnection): Promise<void> {
  const [answer] = await connection.all<{ quick_check: string }>('PRAGMA quick_check(1)')
  if (answer?.quick_check !== 'ok') throw new Error(`malformed: ${answer?.quick_check}`)
}

async function open(): Promise<SqlConnection> {
  const connection = await openSqlite(dbName)
  try {
    await checkContent(connection)
    await migrate(connection)
    return connection
  } catch (error) {
    await connection.close().catch((failure: unknown) => {
      console.warn('[database close]:', failure)
    })
    throw error
  }
}

/** Nothing that happens here may keep the app from its new database. */
async function rescue(setAside: string, into: SqlConnection): Promise<number | undefined> {
  try {
    const damaged = await openSqlite(setAside)
    return await rescueUnsent(damaged, into).finally(() => damaged.close())
  } catch (error) {
    console.warn('[database rescue]:', error)
    return undefined
  }
}

interface OpenedDatabase {
  database: Database
  /** The record then comes back from the server. */
  damage?: {
    /** The name under which the damaged file was kept. */
    setAside: string
    /** How many unsent changes could not be read out of it; undefined when nobody can tell. */
    lost: number | undefined
  }
}

/** Names the damaged file until it has been read: a start that is cut short leaves that to the next. */
const RESCUE = 'rescue-from'

export async function initDataBase(): Promise<OpenedDatabase> {
  let setAside = await kvStore.get(RESCUE)
  const connection = await open().catch(async (error: unknown) => {
    if (!isDamage(error)) throw error
    setAside = await setAsideSqlite(dbName)
    await kvStore.set(RESCUE, setAside)
    console.error('[database]: damaged, kept as', setAside)
    return open()
  })
  const database = new Database(connection)
  if (!setAside) return { database }
  const lost = await rescue(setAside, connection)
  await kvStore.remove(RESCUE)
  return { database, damage: { setAside, lost } }
}
