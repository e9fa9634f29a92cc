/*
 * Counts and lists an owner's works by channel. The `channel` column holds text that can name
 * several channels, so SQL only groups or narrows the rows, and `parseChannels` then decides which
 * ids a text names.
 */
import type { UserItem } from '@/types/record'
import { parseChannels } from '@/utils/channels'
import type { Database } from './database'
import { contains } from './sql-builder'

/** How many of the owner's works use each channel, by its id. */
export async function countChannelUses(
  database: Database,
  owner: string,
): Promise<ReadonlyMap<string, number>> {
  const texts = await database.raw<{ channel: string; works: number }>(
    `SELECT channel, count(*) AS works FROM user_items
     WHERE owner = ? AND _status != 'deleted' AND channel != '' GROUP BY channel`,
    [owner],
  )
  const counts = new Map<string, number>()
  for (const { channel, works } of texts) {
    // The set counts a work once even if its text repeats an id. If 2 works name only a and 3 name
    // a and b, a gets 5 and b gets 3.
    for (const id of new Set(parseChannels(channel))) counts.set(id, (counts.get(id) ?? 0) + works)
  }
  return counts
}

/** The owner's works that use a channel, the last changed first. */
export async function readChannelWorks(
  database: Database,
  owner: string,
  id: string,
): Promise<UserItem[]> {
  const found = await database
    .get('user_items')
    .query((query) => query.where('owner', '=', owner).where(contains('channel', id)))
    .fetch()
  // A row that met the SQL condition stays only if the id is among its parsed channels.
  return found
    .filter(({ channel }) => parseChannels(channel).includes(id))
    .sort((a, b) => b.updatedAt.getTime() - a.updatedAt.getTime())
    .map((record) => record.toPureData())
}
