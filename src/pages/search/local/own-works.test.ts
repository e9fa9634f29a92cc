/*
 * Runs the two lookups on a test database, checking which rows come back and in what order.
 */
import { expect, it } from 'vitest'
import { databaseWith } from '@/db/test-database'
import type { HeadTabFilter } from '@/types/head-tab'
import { findFiltered, findPage } from './own-works'

const START = Date.parse('2026-03-01')
const round = (stime: string, etime = '') => ({ stime, etime })

it('pages through the newest works, with the typed text as it stands', async () => {
  // With A the user has 121 works, which makes pages of 50, 50, 21 and 0; Hers belongs to another
  // owner and never counts.
  const works = Array.from({ length: 120 }, (_, i) => ({ title: `${i}%`, created_at: i }))
  const database = await databaseWith([
    ...works,
    { title: 'Hers', owner: 'other', created_at: 999 },
    { title: 'A', author: ['莫言'], created_at: 500 },
  ])
  const pages = await Promise.all([0, 1, 2, 3].map((page) => findPage(database, '', page)))
  expect(pages.map(({ length }) => length)).toEqual([50, 50, 21, 0])
  expect(pages[0]?.slice(0, 2).map(({ title }) => title)).toEqual(['A', '119%'])
  // The blanks are trimmed and the percent sign is plain text: 9%, 19% and so on up to 119% are 12
  // titles.
  expect(await findPage(database, ' 9% ', 0)).toHaveLength(12)
  // As a wildcard the underscore would match every title.
  expect(await findPage(database, '_', 0)).toEqual([])
  expect(await findPage(database, '莫', 0)).toHaveLength(1)
})

it('filters by the rounds of a work, the current one with its own dates', async () => {
  // Lets everything through. Status needs -2 for that, because -1 is a status that a work can
  // have.
  const open: HeadTabFilter = {
    year: -1,
    type: -1,
    status: -2,
    mode: -1,
    thumb: -1,
    shia: -1,
    label: -1,
    channel: -1,
    desc: '',
  }
  const database = await databaseWith([
    {
      type: 1,
      stime: START,
      time_info: [round('2026-03-01'), round('2024-01-01', '2024-02-01'), round('2020-01-01')],
    },
    { type: 2, status: -1, thumb: 50, created_at: -1 },
  ])
  const find = async (filter: Partial<HeadTabFilter>) =>
    (await findFiltered(database, '', { ...open, ...filter })).map(({ id, shua }) => [id, shua])
  expect(await find({ type: 'book' })).toHaveLength(3)
  expect(await find({ mode: 'doing' })).toEqual([['item0', 0]])
  // The round of 2020 has no end date but counts as done, since it is not the current one; its
  // index 2 comes back as `shua`.
  expect(await find({ mode: 'done', year: 2020 })).toEqual([['item0', 2]])
  expect(await find({ status: -1, thumb: 5 })).toEqual([['item1', 0]])
})
