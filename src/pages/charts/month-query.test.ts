/*
 * Checks that narrowing user_items to a month in the database loses no work that the month's list
 * would show. For each kind it fills a test database with works in and around May 2024 and fetches
 * them twice, through mayBeInMonth and through a query left as it is. getMonthlyList picks from
 * both answers, and the titles must match the table of cases and each other.
 */
import { expect, test } from 'vitest'
import type { TableQuery } from '@/db/sql-builder'
import { databaseWith } from '@/db/test-database'
import { COUNTED_COLUMNS, countedWork } from '@/views/statistics/counted-work'
import { getMonthlyList } from '@/views/statistics/month-figures'
import { mayBeInMonth } from './month-query'

/**
 * Months count from 1 here and from 0 in Date, so at(5, 31) is noon local time on 31 May.
 */
const at = (month: number, day: number) => new Date(2024, month - 1, day, 12).getTime()
const iso = (month: number, day: number) => new Date(at(month, day)).toISOString()

test.each([
  ['new', ['added', 'given back']],
  ['doing', ['begun']],
  ['done', ['finished', 'read again', 'began long ago']],
  ['progress', ['begun', 'imported']],
] as const)('the query for "%s" leaves out nothing that counts', async (kind, titles) => {
  const rounds = (...time_info: object[]) => ({ time_info })
  const database = await databaseWith([
    { title: 'added', created_at: at(5, 1) },
    { title: 'given back', created_at: at(5, 31) },
    { title: 'given up', created_at: at(5, 2), etime: at(5, 3), status: -1 },
    {
      title: 'begun',
      stime: at(5, 2),
      ...rounds({ stime: iso(5, 2), stepInfo: [{ step: 1, time: iso(5, 3) }] }),
    },
    { title: 'finished', stime: at(5, 2), etime: at(5, 4) },
    {
      title: 'read again',
      etime: at(7, 1),
      ...rounds({ etime: iso(7, 1) }, { stime: iso(4, 1), etime: iso(5, 5) }),
    },
    { title: 'began long ago', ...rounds({}, { stime: at(5, 6) }) },
    { title: 'imported', ...rounds({ stepInfo: [{ step: 1, time: at(5, 7) }] }) },
    { title: 'another month', created_at: at(4, 30), stime: at(6, 1), etime: at(6, 1) },
  ])
  const listOf = async (build: (query: TableQuery<'user_items'>) => TableQuery<'user_items'>) => {
    const rows = await database
      .get('user_items')
      .queryColumns([...COUNTED_COLUMNS, 'title'], build)
      .fetch()
    const works = rows.map((row) => ({ ...countedWork(row), title: row.title }))
    return getMonthlyList(works, 2024, 5, kind).map(({ item }) => item.title)
  }
  const found = await listOf(mayBeInMonth(2024, 5, kind))
  expect(found.toSorted()).toEqual([...titles].sort())
  // Compared without sorting, so the narrowed query must also keep the order that the full one
  // gives.
  expect(found).toEqual(await listOf((query) => query))
})
