/*
 * Checks what searchItem sends for a work and how it reads the answer, with post mocked so that no
 * server is needed.
 */
import { expect, test, vi } from 'vitest'
import { post } from '@/services/client'
import { searchItem } from './work-lookup'

vi.mock('@/services/client', () => ({ post: vi.fn() }))

// The year is taken from the text, not from a parsed date. An empty date means the current year,
// which the set clock makes 2026, while a text without four digits gives null.
test.each([
  ['2019', 2019],
  ['2019-01-01T00:00:00.000Z', 2019],
  ['', 2026],
  ['unknown', null],
])('a work dated "%s" is looked up by the year %s', async (pubdate, year) => {
  vi.setSystemTime('2026-06-01')
  vi.spyOn(console, 'log').mockReturnValue()
  vi.mocked(post).mockResolvedValueOnce({ code: 200, data: { desc: 'Found' } })
  const item = { title: 'Dune', type: 1, pubdate, origin: 'tmdb', did: 7 } as const
  expect(await searchItem(item)).toEqual({ desc: 'Found' })
  expect(post).toHaveBeenLastCalledWith('search', { title: 'Dune', type: 1, year })
  vi.useRealTimers()
})

// The id 7 is sent as the text "7". The rejected post must end as null and not reach the caller.
test('a work of Douban names its id, a report goes along, and a failure finds nothing', async () => {
  vi.mocked(post).mockRejectedValueOnce(new Error('no connection'))
  const item = { title: 'Dune', type: 1, pubdate: '1965', origin: 'douban', did: 7 } as const
  const info = { desc: 'Sand' }
  expect(await searchItem(item, info)).toBeNull()
  expect(post).toHaveBeenLastCalledWith('search', {
    title: 'Dune',
    type: 1,
    year: 1965,
    origin: { douban: '7' },
    info,
  })
})

// The comma in the director's name must not split it; only actors and genres are split.
test('a text in the place of a list becomes one, and null says nothing', async () => {
  vi.spyOn(console, 'log').mockReturnValue()
  const data = {
    director: 'Warner, Inc.',
    actor: '郭帆 / 吴京',
    authors: null,
    desc: 'Sand',
    pages: 9,
  }
  vi.mocked(post).mockResolvedValueOnce({ code: 200, data })
  expect(await searchItem({ title: 'Dune', type: 2 })).toEqual({
    director: ['Warner, Inc.'],
    actor: ['郭帆', '吴京'],
    desc: 'Sand',
    pages: 9,
  })
})
