import { expect, test } from 'vitest'
import type { SearchHit } from '@/types/search'
import { extendRows, upToDate } from './search-rows'

const hit = (id: string, origin = 'tmdb'): SearchHit => ({
  id,
  origin,
  title: id,
  image: '',
  type: 2,
})

test('a hit taken into the record stays one row when a slow source answers after it', () => {
  const taken = new Map([['a', 'mine']])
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
  const news = {
    taken: new Map([
      ['a', 'mine'],
      ['b', 'deleted'],
    ]),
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
