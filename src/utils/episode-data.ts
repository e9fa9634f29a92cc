import { kvStore } from '@/platform/kv-store'
import { Turns } from './turns'

/** How far each file of a record has been played: seconds by file id. */
export type EpisodeData = Record<string, string | number>

export const keyOfEpisodes = (itemId: string): string => `item-episode-${itemId}`

const warn = (error: unknown): void =>
  console.warn('[episode positions]:', error instanceof Error ? error.message : error)

async function readPositions(itemId: string): Promise<EpisodeData | null> {
  const stored = await kvStore.get(keyOfEpisodes(itemId))
  try {
    return stored === null ? null : (JSON.parse(stored) as EpisodeData | null)
  } catch (error) {
    warn(error)
    return null
  }
}

export async function getEpisodeData(itemId: string): Promise<EpisodeData | null> {
  try {
    return await readPositions(itemId)
  } catch (error) {
    warn(error)
    return null
  }
}

/** Nothing to store removes the entry. Play goes on when the positions cannot be kept. */
export async function storeEpisodeData(itemId: string, data: EpisodeData | null): Promise<void> {
  const key = keyOfEpisodes(itemId)
  try {
    if (data && Object.keys(data).length > 0) await kvStore.set(key, JSON.stringify(data))
    else await kvStore.remove(key)
  } catch (error) {
    warn(error)
  }
}

/** Each place would be written without what the one before it adds. */
const turns = new Turns()

/** Adds one position to those of the record and answers them all. */
export function keepEpisodePosition(
  itemId: string,
  fileId: string,
  cursor: string | number | undefined,
): Promise<EpisodeData> {
  return turns.take(async () => {
    const read = await readPositions(itemId).catch(warn)
    const known = read ?? {}
    // A file that is linked again has no place of its own yet, but may have one here.
    if (cursor === undefined || known[fileId] === cursor) return known
    const data = { ...known, [fileId]: cursor }
    // Positions that could not be read may still be there.
    if (read !== undefined) await storeEpisodeData(itemId, data)
    return data
  })
}
