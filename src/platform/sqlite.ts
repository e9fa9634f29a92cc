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

const connectionOf = (database: SQLite.SQLiteDatabase): SqlConnection => ({
  all: (sql, values = []) => database.getAllAsync(sql, [...values]),
  run: async (sql, values = []) => {
    await database.runAsync(sql, [...values])
  },
  close: () => database.closeAsync(),
})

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
  return connectionOf(database)
}

const plain = (path: string): string => decodeURI(path.replace(/^file:\/\//, ''))

/**
 * Attaches an empty database to an open one, under the name "copy", and keeps what `fill` puts there as
 * a file. The folder must be there.
 */
export async function writeCopy(
  connection: SqlConnection,
  path: string,
  fill: () => Promise<void>,
): Promise<void> {
  await connection.run('ATTACH ? AS copy', [plain(path)])
  try {
    await fill()
  } finally {
    await connection.run('DETACH copy')
  }
}

/** Opens the file of a copy, which may come from anywhere. */
export async function openCopy(path: string): Promise<SqlConnection> {
  const end = path.lastIndexOf('/')
  const database = await SQLite.openDatabaseAsync(
    path.slice(end + 1),
    // Another copy of this name may have been open before.
    { useNewConnection: true },
    plain(path.slice(0, end)),
  )
  return connectionOf(database)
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
