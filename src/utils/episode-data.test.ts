import { expect, it, vi } from 'vitest'
import { kvStore } from '@/platform/kv-store'
import { getEpisodeData, storeEpisodeData } from './episode-data'

it('keeps the positions of one record until there are none', async () => {
  await storeEpisodeData('a', { file: '12.5' })
  expect(await getEpisodeData('a')).toEqual({ file: '12.5' })
  expect(await getEpisodeData('b')).toBeNull()
  await storeEpisodeData('a', null)
  expect(await kvStore.get('item-episode-a')).toBeNull()
})

it('never fails', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  await kvStore.set('item-episode-c', '{')
  expect(await getEpisodeData('c')).toBeNull()
  vi.spyOn(kvStore, 'set').mockRejectedValue(new Error('full'))
  await storeEpisodeData('c', { file: 1 })
})
