import * as SQLite from 'expo-sqlite'
import { kvStore } from './kv-store.web'
import type { SqlConnection } from './sqlite'

/** The engine cannot rename its files, so the names of the present and the damaged one are noted. */
const CURRENT_FILE = 'sqlite-file-'
const DAMAGED_FILE = 'sqlite-damaged-'

/** A page that is being left keeps its files for a moment. */
const OPEN_TRIES = 20
const TRY_AGAIN_MS = 100

const currentFile = async (name: string): Promise<string> =>
  (await kvStore.get(CURRENT_FILE + name)) ?? `${name}.db`

async function openFile(file: string): Promise<SQLite.SQLiteDatabase> {
  for (let attempt = 1; ; attempt += 1) {
    try {
      return await SQLite.openDatabaseAsync(file)
    } catch (error) {
      const taken = /access handle|NoModificationAllowed/i.test(String(error))
      if (!taken || attempt === OPEN_TRIES) throw error
      await new Promise((resolve) => setTimeout(resolve, TRY_AGAIN_MS))
    }
  }
}

const SETTINGS = [
  // First: only a file that one page has to itself can have a write-ahead log here.
  'locking_mode = EXCLUSIVE',
  // Private windows take long for each access to a file, whatever its size.
  'page_size = 16384',
  'cache_size = -32000',
  'journal_mode = WAL',
  'synchronous = NORMAL',
  // The engine has room for few files.
  'temp_store = MEMORY',
]

export async function openSqlite(name: string): Promise<SqlConnection> {
  const database = await openFile(await currentFile(name))
  try {
    await database.execAsync(SETTINGS.map((setting) => `PRAGMA ${setting};`).join(' '))
  } catch (error) {
    await database.closeAsync()
    throw error
  }
  return {
    all: (sql, values = []) => database.getAllAsync(sql, [...values]),
    run: async (sql, values = []) => {
      // Without values one message to the engine's thread does instead of three.
      if (values.length === 0) await database.execAsync(sql)
      else await database.runAsync(sql, [...values])
    },
    close: () => database.closeAsync(),
  }
}

/** Only the last damaged file is kept, for want of room. */
export async function setAsideSqlite(name: string): Promise<string> {
  const older = await kvStore.get(DAMAGED_FILE + name)
  if (older) {
    for (const file of [older, `${older}-wal`]) await SQLite.deleteDatabaseAsync(file)
  }
  const damaged = await currentFile(name)
  await kvStore.set(DAMAGED_FILE + name, damaged)
  await kvStore.set(CURRENT_FILE + name, `${name}-${Date.now()}.db`)
  return damaged
}
