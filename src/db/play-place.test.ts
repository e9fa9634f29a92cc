/*
 * Follows the place in a video while its record changes elsewhere. `storePlay` writes the record
 * directly; `keepPlay` puts the place into `kvStore`, from where `storeKeptPlays` brings it to the
 * record once the given sync has ended. Both ways are handed the base that was read before the
 * change.
 */
import { expect, it } from 'vitest'
import { kvStore } from '@/platform/kv-store'
import type { UserItemTickets } from '@/types/record'
import { sleep } from '@/utils/timing'
import { keepPlay, readPlayBase, storeKeptPlays, storePlay } from './play-place'
import { databaseWith } from './test-database'

const LINK = { driveId: 'd', fileId: 'film', name: 'Film.mkv', mediaType: 'movie' } as const
const playTo = (cursor: string) => ({ driveId: 'd', fileId: 'film', cursor })

/** A record whose video is being played; `change` is what another device does meanwhile. */
async function playing() {
  const database = await databaseWith([{ id: 'a', tickets: { ...LINK, play: playTo('60') } }])
  const base = await readPlayBase(database, 'a')
  if (!base) throw new Error('no record')
  const item = () => database.get('user_items').find('a')
  const change = async (meanwhile?: UserItemTickets) => {
    // Without `meanwhile` the column gets `undefined` and stays, which makes the case 'nothing'.
    await (await item()).update({ tickets: meanwhile })
  }
  return { database, base, change, tickets: async () => (await item()).tickets }
}

/**
 * `live` is the cursor after `storePlay`, `later` the one after `storeKeptPlays`. They differ in
 * one case: a running video at 90 overrides the other device's 75, while a kept 90 gives way to
 * it. Once the file is another or gone, neither way writes a place.
 */
const CHANGES: { name: string; meanwhile?: UserItemTickets; live: string; later: string }[] = [
  { name: 'nothing', live: '90', later: '90' },
  {
    name: 'a place on another device',
    meanwhile: { ...LINK, play: playTo('75') },
    live: '90',
    later: '75',
  },
  {
    name: 'another file',
    meanwhile: { ...LINK, fileId: 'other', play: null },
    live: 'none',
    later: 'none',
  },
  { name: 'no file any more', meanwhile: {}, live: 'none', later: 'none' },
]

it.each(CHANGES)('while a video played, the record got $name', async (expected) => {
  const cursor = async (tickets: () => Promise<UserItemTickets>) =>
    (await tickets()).play?.cursor ?? 'none'

  const live = await playing()
  await live.change(expected.meanwhile)
  await storePlay(live.database, 'a', playTo('90'), live.base)
  expect(await cursor(live.tickets)).toBe(expected.live)
  expect(await kvStore.get('item-play-a')).toBeNull()

  // The app was ended before it could write the record; the next sync tells of the change.
  const later = await playing()
  await keepPlay('a', playTo('90'), later.base)
  const synced = sleep(20).then(() => later.change(expected.meanwhile))
  await storeKeptPlays(later.database, synced)
  expect(await cursor(later.tickets)).toBe(expected.later)
  expect(await kvStore.get('item-play-a')).toBeNull()
})

it('changes nothing else of the link, and forgets the place of a record that is gone', async () => {
  const { database, base, tickets } = await playing()
  await storePlay(database, 'a', playTo('90'), base)
  expect(await tickets()).toEqual({ ...LINK, play: playTo('90') })
  await keepPlay('gone', playTo('90'), base)
  // The base has to carry 90, which the record holds by now; with the older 60, that 90 would look
  // like another device's place.
  await keepPlay('a', playTo('95'), { ...base, play: playTo('90') })
  await storeKeptPlays(database, Promise.resolve())
  expect((await tickets()).play?.cursor).toBe('95')
  expect(await kvStore.keys()).toEqual([])
})

it('leaves a video alone that is played again before the first sync has ended', async () => {
  const { database, base, tickets } = await playing()
  await keepPlay('a', playTo('90'), base)
  const synced = sleep(20).then(() => keepPlay('a', playTo('120'), base))
  await storeKeptPlays(database, synced)
  // The place was kept anew during the sync, so the record stays at 60 and the 120 remains in
  // `kvStore`.
  expect((await tickets()).play?.cursor).toBe('60')
  expect(await kvStore.get('item-play-a')).toContain('"120"')
})
