import * as SQLite from 'expo-sqlite'
import { kvStore } from './kv-store.web'
import type { SqlConnection } from './sqlite'

/** The engine cannot rename its files, so the names of the present and the damaged one are noted. */
const CURRENT_FILE = 'sqlite-file-'
const DAMAGED_FILE = 'sqlite-damaged-'

const currentFile = async (name: string): Promise<string> =>
  (await kvStore.get(CURRENT_FILE + name)) ?? `${name}.db`

/** Only threads may ask for the engine's files. */
const WAIT_UNTIL_FREE = `
const wait = () => new Promise((done) => setTimeout(done, 50))
const waitFor = async (file) => {
  for (;;) {
    const access = await file.createSyncAccessHandle().catch(wait)
    if (access) return access.close()
  }
}
const waitForAll = async () => {
  const storage = await navigator.storage.getDirectory()
  const folder = await storage.getDirectoryHandle('expo-sqlite')
  for await (const file of folder.values()) await waitFor(file)
}
waitForAll().catch(() => {}).then(() => postMessage(null))`

const PATIENCE_MS = 10_000

/**
 * A page that is being left keeps the files until it is gone, and the engine can ask for them only
 * once: after a refusal it needs a new page.
 */
async function filesAreFree(): Promise<void> {
  const address = URL.createObjectURL(new Blob([WAIT_UNTIL_FREE]))
  const thread = new Worker(address)
  await new Promise((resolve) => {
    thread.onmessage = resolve
    thread.onerror = resolve
    setTimeout(resolve, PATIENCE_MS)
  })
  thread.terminate()
  URL.revokeObjectURL(address)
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
  const t = performance.now()
  const [file] = await Promise.all([currentFile(name), filesAreFree()])
  const t2 = performance.now()
  const database = await SQLite.openDatabaseAsync(file)
  console.warn('OPEN', t, t2 - t, performance.now() - t2)
  try {
    await database.execAsync(SETTINGS.map((setting) => `PRAGMA ${setting};`).join(' '))
  } catch (error) {
    await database.closeAsync()
    throw error
  }

  const all: SqlConnection['all'] = async <T>(sql: string, values = []) => {
    const statement = await database.prepareAsync(sql)
    try {
      const answer = await statement.executeAsync<T>([...values])
      return await answer.getAllAsync()
    } finally {
      // After a failure this fails as well, and would hide the reason.
      await Promise.allSettled([statement.finalizeAsync()])
    }
  }
  return {
    all,
    run: async (sql, values = []) => {
      // Without values one message to the engine's thread does instead of three.
      if (values.length === 0) await database.execAsync(sql)
      else await all(sql, values)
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
