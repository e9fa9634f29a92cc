import { expect, test } from 'vitest'
import { statisticAtom } from '@/state/statistics'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import type { TimeInfoRound } from '@/types/record'
import { followStatistics, refreshStatistics } from './statistic-cells'
import { computeStatistics } from './statistics'
import { addItems, databaseWith, ME } from './test-database'

const at = (year: number, month: number, day: number, hour = 12) =>
  new Date(year, month - 1, day, hour).getTime()

const iso = (time: number) => new Date(time).toISOString()

const round = (stime: number, etime?: number): TimeInfoRound => ({
  stime: iso(stime),
  etime: etime ? iso(etime) : null,
})

test('records count by type and state, the finished ones on each day of their rounds', async () => {
  const may1 = at(2024, 5, 1)
  const dec31 = at(2024, 12, 31, 23)
  const database = await databaseWith([
    { type: 1, created_at: at(2023, 2, 2) },
    { type: 1, stime: at(2024, 1, 1) },
    { type: 1, stime: may1, etime: may1 },
    { type: 1, stime: may1, etime: dec31, time_info: [round(may1, dec31)] },
    // A second reading is under way; the first ended, the one before has only a start.
    { type: 2, stime: may1, time_info: [round(may1), round(1, may1), round(at(2022, 3, 1))] },
    { type: 5, status: -1, stime: may1, etime: may1 },
    { type: 5, status: 1 },
    { type: 1, etime: may1, owner: 'you' },
  ])
  await database.write((writer) =>
    writer.insert('feeds', [
      { id: 'a', owner: ME },
      { id: 'b', owner: 'you' },
    ]),
  )
  const { statisticData, widgetData } = await computeStatistics(database, ME)
  expect(statisticData).toMatchObject({
    book_todo: 1,
    book_doing: 1,
    book_done: 2,
    movie_doing: 1,
    movie_done: 0,
    entertainment_giveup: 1,
    entertainment_archive: 1,
    entertainment_done: 0,
    feed: 1,
  })
  expect(widgetData).toMatchObject({
    book_todo: { 2023: 1 },
    book_doing: { 2024: 1 },
    book_done: { 2024: 2 },
    movie_doing: { 2024: 1 },
    movie_done: { 2022: 1, 2024: 1 },
    entertainment_done: {},
    done: { 2022: 1, 2024: 3 },
    todo: { 2023: 1 },
    doing: { 2024: 2 },
  })
  const { score = {}, book = {} } = widgetData
  expect([score[2022]?.length, score[2024]?.length]).toEqual([365, 366])
  // 31 January, 29 February, 31 March and 30 April lie before 1 May.
  expect([score[2024]?.[121], score[2024]?.[365], book[2024]?.[365]]).toEqual([11, 1, 1])
  expect(score[2024]?.filter(Boolean)).toHaveLength(2)
})

test('a day code holds at most nine works of a type', async () => {
  const day = at(2024, 1, 1)
  const database = await databaseWith(Array.from({ length: 12 }, () => ({ type: 3, etime: day })))
  const data = await computeStatistics(database, ME)
  expect(data.widgetData.score?.[2024]?.[0]).toBe(900)
  expect(data.widgetData.sound?.[2024]?.[0]).toBe(12)
})

test('the counts follow a change at once, without a sync', async () => {
  const database = await databaseWith([{ type: 1 }])
  await store.set(userInfoAtom, { uid: ME })
  const stop = followStatistics(database, ME)
  const books = () => {
    const { book_todo, book_done } = store.get(statisticAtom)
    return [book_todo, book_done]
  }
  await addItems(database, [
    { id: 'a', type: 1, etime: 1 },
    { id: 'b', type: 1 },
  ])
  await expect.poll(books).toEqual([2, 1])
  stop()
})

test('a failed refresh rejects and makes room for the next', async () => {
  await store.set(userInfoAtom, { uid: ME })
  const closed = await databaseWith()
  await closed.close()
  const database = await databaseWith([{}, {}, {}])
  const failing = refreshStatistics(closed, ME)
  const next = refreshStatistics(database, ME)
  await expect(failing).rejects.toThrow('closed')
  await next
  expect(store.get(statisticAtom).book_todo).toBe(3)
})

test('numbers that are asked for while others are computed know the last change', async () => {
  await store.set(userInfoAtom, { uid: ME })
  const database = await databaseWith([{}])
  const first = refreshStatistics(database, ME)
  await addItems(database, [{ id: 'new' }])
  await Promise.all([first, refreshStatistics(database, ME)])
  expect(store.get(statisticAtom).book_todo).toBe(2)
})
