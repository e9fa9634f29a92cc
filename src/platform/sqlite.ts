import { File, Paths } from 'expo-file-system'
import * as SQLite from 'expo-sqlite'
import { device } from './device'

export type SqlValue = string | number | null

/** An open database. One statement runs at a time; values are always bound. */
export interface SqlConnection {
  all<T>(sql: string, values?: readonly SqlValue[]): Promise<T[]>
  run(sql: string, values?: readonly SqlValue[]): Promise<void>
  close(): Promise<void>
}

/** iOS keeps databases beside the documents, Android in the folder above them. */
const folder = () => (device.os === 'android' ? Paths.document.parentDirectory : Paths.document)

const fileOf = (name: string, suffix = ''): File => new File(folder(), `${name}.db${suffix}`)

export async function openSqlite(name: string): Promise<SqlConnection> {
  const path = folder().uri.replace(/^file:\/\//, '')
  const database = await SQLite.openDatabaseAsync(`${name}.db`, undefined, path)
  try {
    await database.execAsync(
      // A record that was saved outlives a battery that dies. What is deleted must not be found in the
      // file either.
      'PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA secure_delete = ON',
    )
  } catch (error) {
    // Open, a damaged file would be handed out again under its name.
    await database.closeAsync()
    throw error
  }
  return {
    all: (sql, values = []) => database.getAllAsync(sql, [...values]),
    run: async (sql, values = []) => {
      await database.runAsync(sql, [...values])
    },
    close: () => database.closeAsync(),
  }
}

/** Keeps a file that cannot be read under another name, and answers that name. */
export async function setAsideSqlite(name: string): Promise<string> {
  const aside = `${name}-damaged-${Date.now()}`
  // The record itself last: as long as it is there, the next start tries again.
  for (const suffix of ['-wal', '-shm', '']) {
    const file = fileOf(name, suffix)
    if (file.exists) file.rename(`${aside}.db${suffix}`)
  }
  return aside
}

/** Removes what has been set aside. */
export async function dropSetAside(name: string): Promise<void> {
  for (const entry of folder().list()) {
    if (entry instanceof File && entry.name.startsWith(`${name}-damaged-`)) entry.delete()
  }
}
