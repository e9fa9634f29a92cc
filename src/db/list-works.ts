import type { Database } from './database'

/** How many works each of the owner's lists holds, by its id; entries whose work is gone do not count. */
export async function countListWorks(
  database: Database,
  owner: string,
): Promise<ReadonlyMap<string, number>> {
  const counts = await database.raw<{ id: string; works: number }>(
    `SELECT list.id, count(*) AS works
     FROM user_labels AS list,
       json_each(CASE WHEN json_valid(list.items) THEN list.items ELSE '[]' END) AS entry
     JOIN user_items AS work ON work.id = CASE entry.type WHEN 'object' THEN entry.value ->> '$.id' END
     WHERE list.owner = ? AND list._status != 'deleted' AND list.items != '[]'
       AND work._status != 'deleted'
     GROUP BY 1`,
    [owner],
  )
  return new Map(counts.map(({ id, works }) => [id, works]))
}
