/*
 * Checks how result rows are merged, brought up to date with the user's records, and summed up
 * when something is missing.
 */
import { expect, test } from 'vitest'
import type { SearchHit } from '@/types/search'
import { extendRows, missingIn, upToDate } from './search-rows'

const hit = (id: string, origin = 'tmdb'): SearchHit => ({
  id,
  origin,
  title: id,
  image: '',
  type: 2,
})

test('a hit taken into the record stays one row when a slow source answers after it', () => {
  const taken = [{ work: { did: 'a', origin: 'tmdb' }, id: 'mine' }]
  // The rows keep the plain hit `a`, so its second coming has the same key and is dropped. Only
  // `upToDate` turns it into the record, which leaves the stored rows comparable with later
  // answers.
  const rows = extendRows([hit('a'), hit('b')], [hit('c', 'imdb'), hit('a'), hit('b')])
  expect(upToDate(rows, { taken, changed: new Map() })).toMatchObject([
    { id: 'mine', origin: 'local' },
    { id: 'b' },
    { id: 'c' },
  ])
})

test('rows follow the records that were changed or deleted since', () => {
  const rows = [hit('gone', 'local'), hit('kept', 'local'), hit('a'), hit('b')]
  const renamed = { ...hit('kept', 'local'), title: 'new' }
  // `b` leads through `taken` to a deleted record and is a plain hit again, while `gone` was only
  // a record and vanishes. `mine` has no entry in `changed`, so `a` keeps its own data under the
  // new id.
  const news = {
    taken: [
      { work: { did: 'a', origin: 'tmdb' }, id: 'mine' },
      { work: { did: 'b', origin: 'tmdb' }, id: 'deleted' },
    ],
    changed: new Map([
      ['gone', null],
      ['kept', renamed],
      ['deleted', null],
    ]),
  }
  expect(upToDate(rows, news)).toEqual([
    renamed,
    { ...hit('a'), id: 'mine', origin: 'local' },
    hit('b'),
  ])
})

test('a film, the series of its number and a namesake of another catalogue stay three rows', () => {
  const [film, series] = (['movie', 'tv'] as const).map((mediaType) => ({
    ...hit('1396'),
    mediaType,
  }))
  // The keys are tmdb/movie/1396, tmdb/tv/1396 and douban//1396; only the repeated film is
  // dropped.
  const rows = extendRows([film], [series, film, hit('1396', 'douban')])
  expect(rows).toHaveLength(3)
  // Names the series, so the film with the same number must stay a plain hit.
  const taken = [{ work: { did: '1396', origin: 'tmdb', mediaType: 'tv' as const }, id: 'mine' }]
  const shown = upToDate(rows, { taken, changed: new Map() })
  expect(shown.map((row) => 'origin' in row && row.origin)).toEqual(['tmdb', 'local', 'douban'])
})

test('a search that brings nothing tells whether any source was asked', () => {
  // Only mode 2 has a source here; mode 1 has none, and 0 looks for users.
  const sources = { movie: ['TMDB'] }
  expect(missingIn([], 2, sources)).toBe('all')
  expect(missingIn([hit('a', 'local')], 2, sources)).toBe('outside')
  expect(missingIn([hit('a')], 2, sources)).toBeNull()
  expect(missingIn([], 1, sources)).toBe('own')
  expect(missingIn([hit('a', 'local')], 1, sources)).toBeNull()
  expect(missingIn([], 0, sources)).toBe('users')
})
