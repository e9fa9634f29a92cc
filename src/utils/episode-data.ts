import { kvStore } from '@/platform/kv-store'

/** How far each file of a record has been played: seconds by file id. */
export type EpisodeData = Record<string, string | number>

const keyOf = (itemId: string): string => `item-episode-${itemId}`

const warn = (error: unknown): void =>
  console.warn('[episode positions]:', error instanceof Error ? error.message : error)

export async function getEpisodeData(itemId: string): Promise<EpisodeData | null> {
  try {
    const stored = await kvStore.get(keyOf(itemId))
    return stored === null ? null : (JSON.parse(stored) as EpisodeData | null)
  } catch (error) {
    warn(error)
    return null
  }
}

/** Nothing to store removes the entry. Play goes on when the positions cannot be kept. */
export async function storeEpisodeData(itemId: string, data: EpisodeData | null): Promise<void> {
  try {
    if (data && Object.keys(data).length > 0) await kvStore.set(keyOf(itemId), JSON.stringify(data))
    else await kvStore.remove(keyOf(itemId))
  } catch (error) {
    warn(error)
  }
}
