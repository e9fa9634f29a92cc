import * as SQLite from 'expo-sqlite'
import { kvStore } from './kv-store.web'
import type { SqlConnection } from './sqlite'

/** The engine's files have no other names to move to; the present one is noted here instead. */
const CURRENT_FILE = 'sqlite-file-'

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

export async function openSqlite(name: string): Promise<SqlConnection> {
  const database = await openFile(await currentFile(name))
  return {
    all: (sql, values = []) => database.getAllAsync(sql, [...values]),
    run: async (sql, values = []) => {
      await database.runAsync(sql, [...values])
    },
    close: () => database.closeAsync(),
  }
}

export async function setAsideSqlite(name: string): Promise<string> {
  const damaged = await currentFile(name)
  await kvStore.set(CURRENT_FILE + name, `${name}-${Date.now()}.db`)
  return damaged
}
