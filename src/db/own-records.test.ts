/*
 * Checks which records `findRecordsOf` answers: it tries their own `did` first and turns to the
 * numbers in `extra` when that gives no same work. The five records share numbers across
 * catalogues and owners, so a match by number alone would answer too many.
 */
import { expect, test } from 'vitest'
import { findRecordsOf } from './own-records'
import { databaseWith } from './test-database'

test('a work’s records are found by any of its numbers, namesakes of other catalogues are not', async () => {
  const database = await databaseWith([
    { did: '1396', origin: 'tmdb', type: 2, tickets: { mediaType: 'tv' } },
    { did: '1396', origin: 'wx-read', type: 1 },
    { did: '77', origin: 'douban', type: 2 },
    { did: '77', origin: 'douban', type: 2, owner: 'somebody' },
    {
      ...{ did: 'tmdb_movie_603', origin: 'letterboxd', type: 2 },
      extra: { doubanId: '129', letterboxd: { tmdbId: '603', mediaType: 'movie' } },
    },
  ])
  const ids = async (...numbers: Parameters<typeof findRecordsOf>[1][]) =>
    (await findRecordsOf(database, ...numbers)).map(({ id }) => id)
  expect(await ids({ did: 1396, origin: 'tmdb' }, { did: 77, origin: 'douban' })).toEqual([
    'item0',
    'item2',
  ])
  expect(await ids({ did: '1396', origin: 'tmdb', mediaType: 'movie' })).toEqual([])
  expect(await ids({ did: '' })).toEqual([])
  // What other services number the work by.
  expect(await ids({ did: 129, origin: 'douban', type: 2 })).toEqual(['item4'])
  // No record has 603 as its `did`, so the second pass finds it under `letterboxd.tmdbId`. The
  // media type has to fit too, as `tv` shows next.
  expect(await ids({ did: 603, origin: 'tmdb', mediaType: 'movie' })).toEqual(['item4'])
  expect(await ids({ did: 603, origin: 'tmdb', mediaType: 'tv' })).toEqual([])
  expect(await ids({ did: 603, origin: 'douban', type: 2 })).toEqual([])
})
