import type { SqlConnection, SqlValue } from '@/platform/sqlite'
import { readObject } from './columns'
import { inList, insertRows } from './json-rows'
import { columnsOf, emptyRow, type Row, TABLE_NAMES, type TableName } from './schema'
import { SENT_PUSHES } from './sync/sent'
import { isRowId } from './sync/values'

async function rescuePushes(from: SqlConnection, into: SqlConnection): Promise<void> {
  const sent = await from.all<{ key: string; value: string }>(SENT_PUSHES)
  for (const { key, value } of sent) {
    await into.run('INSERT OR REPLACE INTO key_values (key, value) VALUES (?, ?)', [key, value])
  }
}

/** Written out, so that the index finds them. */
const NOT_SYNCED = "_status IN ('created', 'updated', 'deleted', 'held')"

type Rescue = (condition: string, values?: readonly SqlValue[]) => Promise<boolean>

/** Brings over the rows of a table that meet a condition, all of them or, answering false, none. */
const rescueFrom =
  <T extends TableName>(
    from: SqlConnection,
    into: SqlConnection,
    table: T,
    knowsPushes: boolean,
  ): Rescue =>
  (condition, values) =>
    attempt(async () => {
      const unsent = await from.all<Partial<Row<T>>>(
        `SELECT * FROM ${table} WHERE ${condition}`,
        values,
      )
      const rows = unsent
        // One row that the server refuses would hold up all others.
        .filter(({ id }) => isRowId(id))
        .map((given): Row<T> => {
          const row: Row<T> = { ...emptyRow(table), ...given }
          // What a push was about to bring is noted with the push alone.
          const _changed =
            row._changed || (knowsPushes ? '' : Object.keys(columnsOf(table)).join(','))
          return { ...row, _changed, _base: JSON.stringify(readObject(row._base)) }
        })
      if (rows.length > 0) await into.run(...insertRows('INSERT OR REPLACE', table, rows))
    })

async function attempt(work: () => Promise<void>): Promise<boolean> {
  try {
    await work()
    return true
  } catch (error) {
    console.warn('[database rescue]:', error)
    return false
  }
}

/** Halves what cannot be read until the bad rows are alone, and answers how many these are. */
async function rescueAround(rescue: Rescue, places: readonly number[]): Promise<number> {
  if (await rescue(`rowid IN ${inList}`, [JSON.stringify(places)])) return 0
  if (places.length === 1) return 1
  const middle = Math.ceil(places.length / 2)
  return (
    (await rescueAround(rescue, places.slice(0, middle))) +
    (await rescueAround(rescue, places.slice(middle)))
  )
}

/**
 * Brings over from a damaged file what no server has yet, as far as it can still be read: everything
 * else comes back with the next sync. Answers how many changes are lost; undefined when nobody can tell.
 */
export async function rescueUnsent(
  from: SqlConnection,
  into: SqlConnection,
): Promise<number | undefined> {
  const knowsPushes = await attempt(() => rescuePushes(from, into))
  let lost = 0
  let isKnown = true
  for (const table of TABLE_NAMES) {
    const rescue = rescueFrom(from, into, table, knowsPushes)
    // Where the index is damaged, the plus sign leads around it.
    if ((await rescue(NOT_SYNCED)) || (await rescue(`+${NOT_SYNCED}`))) continue
    const isFound = await attempt(async () => {
      // They stand in an index, which may be whole where the table is not.
      const rows = await from.all<{ place: number }>(
        `SELECT rowid AS place FROM ${table} WHERE ${NOT_SYNCED}`,
      )
      lost += await rescueAround(
        rescue,
        rows.map(({ place }) => place),
      )
    })
    isKnown &&= isFound
  }
  return isKnown ? lost : undefined
}
