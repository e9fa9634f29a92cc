import { expect, test } from 'vitest'
import type { SearchHit } from '@/types/search'
import { asOwn, extendRows } from './search-rows'

test('a hit taken into the record stays one row when a slow source answers after it', () => {
  const hit = (id: string, origin = 'tmdb'): SearchHit => ({
    id,
    origin,
    title: id,
    image: '',
    type: 2,
  })
  const own = asOwn(new Map([['a', 'mine']]))
  const shown = [hit('a'), hit('b')].map(own)
  const rows = extendRows(shown, [hit('c', 'imdb'), hit('a'), hit('b')].map(own))
  expect(rows).toMatchObject([{ id: 'mine', origin: 'local' }, { id: 'b' }, { id: 'c' }])
})
