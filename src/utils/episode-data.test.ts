/*
 * Checks that played positions survive storing, additions made at once and a store that fails. The
 * tests share one key-value store, so each uses record ids of its own.
 */
import { expect, it, vi } from 'vitest'
import { kvStore } from '@/platform/kv-store'
import { getEpisodeData, keepEpisodePosition, storeEpisodeData } from './episode-data'

it('keeps the positions of one record until there are none', async () => {
  await storeEpisodeData('a', { file: '12.5' })
  expect(await getEpisodeData('a')).toEqual({ file: '12.5' })
  expect(await getEpisodeData('b')).toBeNull()
  await storeEpisodeData('a', null)
  expect(await kvStore.get('item-episode-a')).toBeNull()
})

it('keeps every position that comes, and the known one of a file without a new one', async () => {
  // Started without waiting for each other, so each has to see what the one before it stored. The
  // third brings no position and must answer the known "90".
  const [, , all] = await Promise.all([
    keepEpisodePosition('d', 'one', '90'),
    keepEpisodePosition('d', 'two', '0'),
    keepEpisodePosition('d', 'one', undefined),
  ])
  expect(all).toEqual({ one: '90', two: '0' })
  expect(await getEpisodeData('d')).toEqual(all)
})

it('leaves positions alone that could not be read', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  await storeEpisodeData('e', { one: '90' })
  // Just the next read fails. The answer then holds the new position alone and is not stored,
  // since it would replace the "90".
  vi.spyOn(kvStore, 'get').mockRejectedValueOnce(new Error('busy'))
  expect(await keepEpisodePosition('e', 'two', '5')).toEqual({ two: '5' })
  expect(await getEpisodeData('e')).toEqual({ one: '90' })
})

it('never fails', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  await kvStore.set('item-episode-c', '{')
  expect(await getEpisodeData('c')).toBeNull()
  vi.spyOn(kvStore, 'set').mockRejectedValue(new Error('full'))
  // Passes when nothing is thrown: the refused write ends in a warning.
  await storeEpisodeData('c', { file: 1 })
})
