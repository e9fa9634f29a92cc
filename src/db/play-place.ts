import { kvStore } from '@/platform/kv-store'
import { type Play, type PlayBase, playedAtom } from '@/state/played'
import { store } from '@/state/store'
import type { UserItemTickets } from '@/types/record'
import { readObject } from './columns'
import type { Database } from './database'
import { RowMissing } from './errors'
import { isSame } from './sync/merge-entries'
import type { Writer } from './writer'

interface KeptPlay {
  play: Play
  base: PlayBase
}

export const keyOfPlay = (itemId: string): string => `item-play-${itemId}`

export const baseOf = ({ driveId, fileId, play }: UserItemTickets): PlayBase => ({
  driveId,
  fileId,
  play,
})

const isSameFile = (a: PlayBase, b: PlayBase): boolean =>
  a.driveId === b.driveId && a.fileId === b.fileId

/** Null without such a record. */
export async function readPlayBase(database: Database, itemId: string): Promise<PlayBase | null> {
  const item = (await database.get('user_items').findAll([itemId])).get(itemId)
  return item ? baseOf(item.tickets) : null
}

/** Keeps a place aside while the video runs: each write to the record would start a sync. */
export const keepPlay = (itemId: string, play: Play, base: PlayBase): Promise<void> =>
  kvStore.set(keyOfPlay(itemId), JSON.stringify({ play, base } satisfies KeptPlay))

const writePlay = async (
  writer: Writer,
  itemId: string,
  play: Play,
  isDue: (stored: PlayBase) => boolean,
): Promise<void> => {
  const tickets = readObject<UserItemTickets>((await writer.find('user_items', itemId)).tickets)
  if (isDue(baseOf(tickets))) {
    await writer.update('user_items', itemId, { tickets: { ...tickets, play } })
  }
}

/**
 * Writes a place to the record and forgets the one kept aside. A file that has been linked meanwhile
 * stays with its own place.
 */
export async function storePlay(
  database: Database,
  itemId: string,
  play: Play,
  base: PlayBase,
): Promise<void> {
  await keepPlay(itemId, play, base)
  await database.write((writer) =>
    writePlay(writer, itemId, play, (stored) => isSameFile(stored, base)),
  )
  await kvStore.remove(keyOfPlay(itemId))
}

/**
 * Hands on what the app kept aside before it was ended, unless the record has moved on since. Another
 * device may have played on, so that waits for the first sync; the record's page shows it at once.
 */
export async function storeKeptPlays(database: Database, synced: Promise<void>): Promise<void> {
  const prefix = keyOfPlay('')
  const keys = (await kvStore.keys()).filter((key) => key.startsWith(prefix))
  const kept = await Promise.all(
    keys.map(async (key) => {
      const text = (await kvStore.get(key)) ?? ''
      const { play, base } = readObject<KeptPlay>(text)
      const itemId = key.slice(prefix.length)
      if (play && base) store.set(playedAtom, { itemId, before: base, play })
      return { key, text, itemId, play, base }
    }),
  )
  await synced
  for (const { key, text, itemId, play, base } of kept) {
    // The video is being played again.
    if ((await kvStore.get(key)) !== text) continue
    const isDue = (stored: PlayBase) => isSame(stored, base)
    try {
      if (play) await database.write((writer) => writePlay(writer, itemId, play, isDue))
    } catch (error) {
      if (!(error instanceof RowMissing)) throw error
    }
    await kvStore.remove(key)
  }
}
