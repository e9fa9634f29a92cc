import * as SQLite from 'expo-sqlite'
import { files } from './files.web'
import { kvStore } from './kv-store.web'
import { startAnew, withThread } from './sql-thread.web'
import type { SqlConnection, SqlValue } from './sqlite'

/** The engine cannot rename its files, so the names of the present and the damaged one are noted. */
const CURRENT_FILE = 'sqlite-file-'
const DAMAGED_FILE = 'sqlite-damaged-'

/** What was set aside is called by its file. */
const currentFile = async (name: string): Promise<string> =>
  name.endsWith('.db') ? name : ((await kvStore.get(CURRENT_FILE + name)) ?? `${name}.db`)

/** Only threads may ask for the engine's files. */
const WAIT_FOR_FILES = `
const free = async (file) => {
  for (;;) {
    try {
      return (await file.createSyncAccessHandle()).close()
    } catch (error) {
      if (!(error instanceof DOMException) || error.name === 'NotFoundError') return
      await new Promise((resolve) => setTimeout(resolve, 50))
    }
  }
}
const all = async () => {
  const storage = await navigator.storage.getDirectory()
  const folder = await storage.getDirectoryHandle('expo-sqlite')
  for await (const file of folder.values()) await free(file)
}
// Before the first start there is no folder.
all().catch(() => {}).then(() => postMessage('free'))`

/** Nothing works without the files, and a slow connection keeps the other page for long. */
const PATIENCE_MS = 30_000

/**
 * Ends when no other page has the engine's files any more: one that is being left keeps them until
 * it is gone. The engine itself asks only once and then needs a new page.
 */
export async function filesAreFree(): Promise<void> {
  const address = URL.createObjectURL(new Blob([WAIT_FOR_FILES]))
  const thread = new Worker(address)
  await new Promise((resolve) => {
    thread.onmessage = thread.onerror = resolve
    setTimeout(resolve, PATIENCE_MS)
  })
  thread.terminate()
  URL.revokeObjectURL(address)
}

async function openFile(file: string): Promise<SQLite.SQLiteDatabase> {
  try {
    return await withThread(() => SQLite.openDatabaseAsync(file))
  } catch (error) {
    // What the engine says to every further try in this page.
    if (String(error).includes('Invalid VFS state')) window.location.reload()
    throw error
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
  // What is deleted must not be found in the file either.
  'secure_delete = ON',
  // The engine has room for few files.
  'temp_store = MEMORY',
]

async function ask<T>(
  database: SQLite.SQLiteDatabase,
  sql: string,
  values: readonly SqlValue[],
): Promise<T[]> {
  const statement = await database.prepareAsync(sql)
  try {
    const answer = await statement.executeAsync<T>([...values])
    return await answer.getAllAsync()
  } finally {
    // After a failure this fails too, and would hide the reason.
    await Promise.allSettled([statement.finalizeAsync()])
  }
}

const databases = new WeakMap<SqlConnection, SQLite.SQLiteDatabase>()

function connectionOf(database: SQLite.SQLiteDatabase): SqlConnection {
  const connection: SqlConnection = {
    all: (sql, values = []) => ask(database, sql, values),
    run: async (sql, values = []) => {
      // Without values one message to the engine's thread does instead of three.
      if (values.length === 0) await database.execAsync(sql)
      else await ask(database, sql, values)
    },
    close: () => database.closeAsync(),
  }
  databases.set(connection, database)
  return connection
}

const ASK_EVERY_MS = 60_000

/**
 * Private windows of Chromium drop files of which nobody has asked for ten minutes, open ones, too. Nobody
 * can ask while the machine sleeps: then a new page fetches the record from the server.
 */
async function keepFiles(): Promise<void> {
  const storage = await navigator.storage.getDirectory()
  const folder = await storage.getDirectoryHandle('expo-sqlite')
  const { done } = await folder.keys().next()
  if (done) await startAnew()
}

let keepsFiles = false

export async function openSqlite(name: string): Promise<SqlConnection> {
  const database = await openFile(await currentFile(name))
  if (!keepsFiles) {
    keepsFiles = true
    const tell = (error: unknown) => console.warn('[files of the record]:', error)
    setInterval(() => keepFiles().catch(tell), ASK_EVERY_MS)
  }
  try {
    await database.execAsync(SETTINGS.map((setting) => `PRAGMA ${setting};`).join(' '))
  } catch (error) {
    await database.closeAsync()
    throw error
  }
  return connectionOf(database)
}

/** The engine has room for few files, so copies are made and read in memory. */
export async function writeCopy(
  connection: SqlConnection,
  path: string,
  fill: () => Promise<void>,
): Promise<void> {
  const database = databases.get(connection)
  if (!database) throw new Error('there is no such database')
  await connection.run("ATTACH ':memory:' AS copy")
  let bytes: Uint8Array
  try {
    await fill()
    bytes = await database.serializeAsync('copy')
  } finally {
    await connection.run('DETACH copy')
  }
  const { buffer, byteOffset, byteLength } = bytes
  if (!(buffer instanceof ArrayBuffer)) throw new Error('the engine shares its memory')
  // Copied once more, a long record would hold up the page.
  await files.write(path, new Uint8Array(buffer, byteOffset, byteLength))
}

/** Where a file says that it has a write-ahead log, which memory cannot have. */
const LOG_MARKS = [18, 19]

export async function openCopy(path: string): Promise<SqlConnection> {
  const bytes = await files.readBytes(path)
  for (const place of LOG_MARKS) bytes[place] = 1
  return connectionOf(await SQLite.deserializeDatabaseAsync(bytes))
}

export async function dropSetAside(name: string): Promise<void> {
  const damaged = await kvStore.get(DAMAGED_FILE + name)
  if (!damaged) return
  for (const file of [damaged, `${damaged}-wal`]) await SQLite.deleteDatabaseAsync(file)
  await kvStore.remove(DAMAGED_FILE + name)
}

/** Only the last damaged file is kept, for want of room. */
export async function setAsideSqlite(name: string): Promise<string> {
  await dropSetAside(name)
  const damaged = await currentFile(name)
  await kvStore.set(DAMAGED_FILE + name, damaged)
  await kvStore.set(CURRENT_FILE + name, `${name}-${Date.now()}.db`)
  return damaged
}
