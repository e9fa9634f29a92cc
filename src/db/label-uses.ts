import type { Database } from './database'

/** The works and notes that carry a label. */
export interface LabelUses {
  itemList: { id: string }[]
  feedList: { id: string }[]
}

const carriers = (table: 'user_items' | 'feeds'): string =>
  `SELECT CASE entry.type WHEN 'object' THEN entry.value ->> '$.id' END AS label,
     json_group_array(DISTINCT carrier.id) AS ids
   FROM ${table} AS carrier,
     json_each(CASE WHEN json_valid(carrier.label_info) THEN carrier.label_info ELSE '[]' END) AS entry
   WHERE carrier.owner = ? AND carrier._status != 'deleted' AND carrier.label_info != '[]'
   GROUP BY 1`

/** By the labels' ids; labels that nothing carries are left out. */
export async function readLabelUses(
  database: Database,
  owner: string,
): Promise<ReadonlyMap<string, LabelUses>> {
  const uses = new Map<string, LabelUses>()
  const read = async (table: 'user_items' | 'feeds', list: keyof LabelUses) => {
    const rows = await database.raw<{ label: string | null; ids: string }>(carriers(table), [owner])
    for (const { label, ids } of rows) {
      if (!label) continue
      const known = uses.get(label) ?? { itemList: [], feedList: [] }
      const refs = (JSON.parse(ids) as string[]).map((id) => ({ id }))
      uses.set(label, { ...known, [list]: refs })
    }
  }
  await read('user_items', 'itemList')
  await read('feeds', 'feedList')
  return uses
}
