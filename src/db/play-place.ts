import { kvStore } from '@/platform/kv-store'
import type { DriveLink, UserItemTickets } from '@/types/record'
import { readObject } from './columns'
import type { Database } from './database'
import { isSame } from './sync/merge-entries'
import { RowMissing, type Writer } from './writer'

/** What was played last, and how far. */
export type Play = NonNullable<UserItemTickets['play']>

/** What a record says of its video when playing begins. */
export interface PlayBase extends Pick<DriveLink, 'driveId' | 'fileId'> {
  play?: Play | null
}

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

/** Hands on what the app kept aside before it was ended, unless the record has moved on since. */
export async function storeKeptPlays(database: Database): Promise<void> {
  const prefix = keyOfPlay('')
  for (const key of await kvStore.keys()) {
    if (!key.startsWith(prefix)) continue
    const { play, base } = readObject<KeptPlay>((await kvStore.get(key)) ?? '')
    const isDue = (stored: PlayBase) => isSame(stored, base)
    try {
      if (play) {
        const itemId = key.slice(prefix.length)
        await database.write((writer) => writePlay(writer, itemId, play, isDue))
      }
    } catch (error) {
      if (!(error instanceof RowMissing)) throw error
    }
    await kvStore.remove(key)
  }
}
