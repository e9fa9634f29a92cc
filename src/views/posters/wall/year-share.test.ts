/*
 * Runs readYearShare on a test database with records on both sides of a month's edges, then feeds
 * summaryLines figures made by hand. The first test covers which records count, the second which
 * lines come out and in what order.
 */
import { expect, test } from 'vitest'
import { databaseWith, ME } from '@/db/test-database'
import { readYearShare, summaryLines } from './year-share'

/**
 * Date counts months from 0, so 4 is May; both are midnight of the first in local time.
 */
const [may, june] = [new Date(2024, 4, 1).getTime(), new Date(2024, 5, 1).getTime()]
const labels = (...ids: string[]) => ids.map((id) => ({ id, label: '', content: `#${id}` }))

test('a month is told by what ended and was written in it, from its first to its last moment', async () => {
  const database = await databaseWith([
    { image: 'a', etime: may, thumb: 2, label_info: labels('x', 'y') },
    { image: 'b', etime: june - 1, thumb: 50, status: -1, label_info: labels('z', 'y', 'x') },
    { image: 'c', etime: may + 1, thumb: 45 },
    { image: 'before', etime: may - 1, thumb: 50, label_info: labels('z', 'z') },
    { image: 'after', etime: june, thumb: 50 },
    { image: 'of others', etime: may, thumb: 50, owner: 'you' },
  ])
  const times = [may - 1, may, june - 1, june]
  await database.write((writer) =>
    writer.insert(
      'feeds',
      times.map((created_at, i) => ({ id: `n${i}`, owner: ME, created_at })),
    ),
  )
  const month = await readYearShare(database, ME, { year: 2024, month: 5 })
  expect(month.works.map(({ image }) => image)).toEqual(['a', 'b', 'c'])
  expect(month).toMatchObject({ fiveStars: 2, notes: 2, topLabel: '#x' })
  // In May x and y have two uses each and x is met first; over the year the work 'before' adds two
  // uses of z, which wins with three.
  const year = await readYearShare(database, ME, { year: 2024 })
  expect([year.works.length, year.notes, year.topLabel]).toEqual([5, 4, '#z'])
})

test('there is a line only for what there is something to tell of', () => {
  // Index 31 is the first of February, so the two books count for month 2 and January is left
  // without a line.
  const days = Array.from({ length: 366 }, (_, day) => (day === 31 ? 2 : 0))
  const statistics = { book: { 2024: days }, book_done: { 2024: 9 }, show_done: { 2024: 1 } }
  const linesOf = (month?: number, found = {}) =>
    summaryLines(
      { year: 2024, month },
      { works: [], fiveStars: 0, notes: 0, topLabel: '', ...found },
      statistics,
      undefined,
    ).map(({ prefix, count, unit = '' }) => prefix + count + unit)
  expect(linesOf()).toEqual(['读了9本书', '去了1场演出'])
  expect(linesOf(1)).toEqual([])
  expect(linesOf(2, { fiveStars: 3, notes: 1, topLabel: '科幻' })).toEqual([
    '读了2本书',
    '打了3次5',
    '写了1条感想',
    '常用标签科幻',
  ])
})
