import type { Database } from '@/db/database'
import { columnNames, columnsOf, emptyRow, quoted } from '@/db/schema'
import type { SqlValue } from '@/platform/sqlite'
import { WORKS, works } from './fixture'
import { duration } from './measure'

/** What the engine alone needs for the rows, written and read in the plainest way. */

const NAMES = columnNames('user_items')
const JSON_NAMES = NAMES.filter((name) => columnsOf('user_items')[name]?.kind === 'json')
const BATCH = 500

export async function bareInsert(database: Database): Promise<number> {
  await database.raw('DELETE FROM user_items')
  const rows = works(WORKS).map(
    (work): Record<string, unknown> => ({ ...emptyRow('user_items'), ...work }),
  )
  const values = rows.map((row) =>
    NAMES.map((name): SqlValue => {
      const value = row[name]
      return typeof value === 'number' || typeof value === 'string' ? value : JSON.stringify(value)
    }),
  )
  const one = `(${NAMES.map(() => '?').join(', ')})`
  return duration(() =>
    database.exclusively(async (connection) => {
      await connection.run('BEGIN')
      for (let start = 0; start < values.length; start += BATCH) {
        const batch = values.slice(start, start + BATCH)
        await connection.run(
          `INSERT INTO user_items (${NAMES.map(quoted).join(', ')}) VALUES ${batch.map(() => one).join(', ')}`,
          batch.flat(),
        )
      }
      await connection.run('COMMIT')
    }),
  )
}

export const bareRead = (database: Database, condition = 'true'): Promise<number> =>
  duration(async () => {
    const rows = await database.raw<Record<string, string>>(
      `SELECT * FROM user_items WHERE ${condition}`,
    )
    return rows.map((row) => JSON_NAMES.map((name) => JSON.parse(row[name] ?? 'null')))
  })
