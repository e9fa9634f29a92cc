import { COMMON } from '@/constants/common'
import type { StatisticData, WidgetData } from '@/state/statistics'
import type { TimeInfoRound } from '@/types/record'
import { readList, toMillis } from './columns'
import type { Database } from './database'
import type { Row } from './schema'
import { ownerOf } from './user-record'

export interface UserData {
  statisticData: StatisticData
  widgetData: WidgetData
}

/** What the statistics need of a record. */
type StatisticRow = Pick<
  Row<'user_items'>,
  'type' | 'status' | 'stime' | 'etime' | 'created_at' | 'time_info'
>

const DAY_MS = 86_400_000
const DIGIT_MAX = 9

const isLeapYear = (year: number): boolean =>
  year % 4 === 0 && (year % 100 !== 0 || year % 400 === 0)

const daysOf = (year: number): number => (isLeapYear(year) ? 366 : 365)

/** From 0, counted by calendar dates, so that a change of the clocks moves nothing. */
const dayOfYear = (date: Date): number =>
  (Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) -
    Date.UTC(date.getFullYear(), 0, 1)) /
  DAY_MS

type Counts = Record<string, number>

function increase(counts: Counts, key: string | number): void {
  counts[key] = (counts[key] ?? 0) + 1
}

/** When the work was finished: at the end of each round, or at the start of an earlier one without. */
function completions({ etime, time_info }: StatisticRow): Date[] {
  const [, ...earlier] = readList<TimeInfoRound | null>(time_info)
  const times = earlier.map((round) => toMillis(round?.etime) || toMillis(round?.stime))
  return [etime, ...times].map((time) => new Date(time)).filter((date) => date.getTime())
}

interface TypeCounts {
  days: Record<string, number[]>
  done: Counts
  todo: Counts
  doing: Counts
}

/** The day codes of a year: decimal digit k counts the works of type k + 1. */
function scoreOf(types: readonly TypeCounts[], year: string): number[] {
  return Array.from({ length: daysOf(Number(year)) }, (_, day) =>
    types.reduce(
      (code, { days }, type) => code + Math.min(days[year]?.[day] ?? 0, DIGIT_MAX) * 10 ** type,
      0,
    ),
  )
}

function widgetDataOf(types: readonly TypeCounts[]): WidgetData {
  const total = (mode: 'done' | 'todo' | 'doing'): Counts => {
    const all: Counts = {}
    for (const { [mode]: counts } of types) {
      for (const [year, count] of Object.entries(counts)) all[year] = (all[year] ?? 0) + count
    }
    return all
  }
  const data: WidgetData = { done: total('done'), todo: total('todo'), doing: total('doing') }
  const years = Object.keys(data.done ?? {})
  data.score = Object.fromEntries(years.map((year) => [year, scoreOf(types, year)]))
  data.history = Object.fromEntries(
    years.map((year) => [year, types.map(({ done }) => done[year] ?? 0)]),
  )
  COMMON.TABS.forEach((key, type) => {
    const { days, done, todo, doing } = types[type]
    data[key] = days
    data[`${key}_done`] = done
    data[`${key}_todo`] = todo
    data[`${key}_doing`] = doing
  })
  return data
}

/** The counts of all records, and by year and day those of the ones neither given up nor archived. */
function computeUserData(rows: readonly StatisticRow[], feed: number): UserData {
  const statisticData: Counts = { feed }
  const types = COMMON.TABS.map((): TypeCounts => ({ days: {}, done: {}, todo: {}, doing: {} }))
  for (const key of COMMON.TABS) {
    for (const mode of ['todo', 'doing', 'done', 'giveup', 'archive'] as const) {
      statisticData[`${key}_${mode}`] = 0
    }
  }

  for (const row of rows) {
    const key = COMMON.TABS[row.type - 1]
    const counts = types[row.type - 1]
    if (!key || !counts) continue
    if (row.status !== COMMON.NORMAL) {
      increase(statisticData, `${key}_${row.status === COMMON.GIVEUP ? 'giveup' : 'archive'}`)
      continue
    }
    const mode = row.etime ? 'done' : row.stime ? 'doing' : 'todo'
    increase(statisticData, `${key}_${mode}`)
    // A work to do counts in the year in which it was noted down.
    if (mode !== 'done') increase(counts[mode], new Date(row.stime || row.created_at).getFullYear())
    for (const date of completions(row)) {
      const year = date.getFullYear()
      counts.days[year] ??= Array(daysOf(year)).fill(0)
      counts.days[year][dayOfYear(date)] += 1
      increase(counts.done, year)
    }
  }
  return { statisticData, widgetData: widgetDataOf(types) }
}

let running = false

/** Null while another call runs. A failed read rejects. */
export async function refreshUserData(database: Database, uid?: string): Promise<UserData | null> {
  if (running) return null
  running = true
  try {
    const owner = uid || (await ownerOf(database))
    // Few records have several rounds, and only those need theirs.
    const rows = await database.raw<StatisticRow>(
      'SELECT type, status, stime, etime, created_at, ' +
        "CASE WHEN json_valid(time_info) AND json_array_length(time_info) > 1 THEN time_info ELSE '[]' END AS time_info " +
        "FROM user_items WHERE owner = ? AND _status != 'deleted'",
      [owner],
    )
    const feeds = database.get('feeds').query((query) => query.where('owner', '=', owner))
    return computeUserData(rows, await feeds.count())
  } finally {
    running = false
  }
}
