import type { ByTable } from '@/types/sync'
import { uuid } from '@/utils/id'
import { quoted, type Row, TABLE_NAMES } from '../schema'
import type { Writer } from '../writer'

/** An id that stands alone, in a list or as a value of JSON; not one inside an address. */
const WHOLE_ID = /(?<![^",])[\w-]+(?![^",])/g

/**
 * Renames rows whose ids belong to another user's record on the server, and every mention of them
 * in the owner's rows. Random ids never meet, but no app must be stuck when some do.
 */
export async function giveNewIds(
  writer: Writer,
  owner: string,
  taken: ByTable<string>,
): Promise<void> {
  const fresh = new Map(
    TABLE_NAMES.flatMap((table) => taken[table] ?? []).map((id) => [id, uuid()]),
  )
  if (fresh.size === 0) return
  const renamed = (text: string) => text.replace(WHOLE_ID, (id) => fresh.get(id) ?? id)
  for (const table of TABLE_NAMES) {
    const rows = await writer.all<Row<typeof table>>(
      `SELECT * FROM ${table} WHERE owner = ? AND _status != 'deleted'`,
      [owner],
    )
    for (const row of rows) {
      const changes = Object.entries(row).flatMap(([name, value]) => {
        const next = typeof value === 'string' && !name.startsWith('_') ? renamed(value) : value
        return next === value ? [] : [[name, next] as const]
      })
      if (changes.length === 0) continue
      const names = changes.map(([name]) => name)
      await writer.run(
        `UPDATE ${table} SET ${names.map((name) => `${quoted(name)} = ?, `).join('')}` +
          "_changed = trim(_changed || ',' || ?, ','), " +
          "_status = CASE _status WHEN 'created' THEN 'created' ELSE 'updated' END WHERE id = ?",
        [...changes.map(([, value]) => value), names.join(','), row.id],
        { table, ids: [row.id, fresh.get(row.id) ?? row.id] },
      )
    }
  }
}
