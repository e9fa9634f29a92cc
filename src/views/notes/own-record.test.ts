/*
 * Checks which record findOwnRecord picks when a film and a series share a number.
 */
import { expect, test } from 'vitest'
import { databaseWith } from '@/db/test-database'
import { findOwnRecord } from './own-record'

test('a note’s film is not taken for the series of the same number', async () => {
  const database = await databaseWith([{ did: '7', tickets: { mediaType: 'tv' } }])
  const find = async (mediaType?: 'movie' | 'tv', itemId = '') =>
    (await findOwnRecord(database, { did: 7, mediaType }, itemId))?.id
  expect(await find('movie')).toBeUndefined()
  // Without a mediaType the number is enough; a matching item id wins even over another type.
  expect([await find('tv'), await find(), await find('movie', 'item0')]).toEqual([
    'item0',
    'item0',
    'item0',
  ])
})
