import { closeSync, openSync, readdirSync, renameSync, rmSync, writeSync } from 'node:fs'
import { Database } from 'node-sqlite3-wasm'
import type { SqlConnection } from './sqlite'

let folder = ''

/** Tests that close and open a database again name a folder; others stay in memory. */
export const setSqliteFolder = (path: string): void => {
  folder = path
}

const pathOf = (name: string): string => (folder ? `${folder}/${name}.db` : ':memory:')

/** On a device the answers come from another thread: all that follows from one ends before the next. */
const TASKS_BETWEEN_ANSWERS = 100

async function answer<T>(work: () => T): Promise<T> {
  for (let task = 0; task < TASKS_BETWEEN_ANSWERS; task += 1) await null
  return work()
}

export async function openSqlite(name: string): Promise<SqlConnection> {
  const database = new Database(pathOf(name))
  database.exec('PRAGMA secure_delete = ON')
  return connectionOf(database)
}

export async function writeCopy(
  connection: SqlConnection,
  path: string,
  fill: () => Promise<void>,
): Promise<void> {
  await connection.run('ATTACH ? AS copy', [path])
  try {
    await fill()
  } finally {
    await connection.run('DETACH copy')
  }
}

export async function openCopy(path: string): Promise<SqlConnection> {
  // Like that of the browser, this engine opens no file that says it has a write-ahead log.
  const file = openSync(path, 'r+')
  writeSync(file, new Uint8Array([1, 1]), 0, 2, 18)
  closeSync(file)
  return connectionOf(new Database(path))
}

function connectionOf(database: Database): SqlConnection {
  return {
    all: <T>(sql: string, values: readonly (string | number | null)[] = []) =>
      answer(() => database.all(sql, [...values]) as T[]),
    run: (sql, values = []) =>
      answer(() => {
        database.run(sql, [...values])
      }),
    close: async () => database.close(),
  }
}

export async function setAsideSqlite(name: string): Promise<string> {
  const aside = `${name}-damaged-${Date.now()}`
  if (folder) renameSync(pathOf(name), pathOf(aside))
  return aside
}

export async function dropSetAside(name: string): Promise<void> {
  if (!folder) return
  for (const file of readdirSync(folder)) {
    if (file.startsWith(`${name}-damaged-`)) rmSync(`${folder}/${file}`)
  }
}
