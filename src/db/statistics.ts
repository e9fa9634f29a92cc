import { COMMON } from '@/constants/common'
import type { StatisticData, WidgetData } from '@/state/statistics'
import type { Stage } from '@/types/item'
import { dayOfYear, daysInYear } from '@/utils/days'
import { earlierPasses, passTime, stageOf } from '@/utils/rounds'
import type { Database } from './database'
import { readRounds } from './entries'
import { countRecord } from './record-counts'
import type { Row } from './schema'

interface Statistics {
  statisticData: StatisticData
  widgetData: WidgetData
}

/** What the statistics need of a record. */
type StatisticRow = Pick<Row<'user_items'>, 'type' | 'stime' | 'etime' | 'created_at' | 'time_info'>

const DIGIT_MAX = 9

type Counts = Record<string, number>

function increase(counts: Counts, key: string | number): void {
  counts[key] = (counts[key] ?? 0) + 1
}

/** When the work was finished, the current round first. */
function completions({ etime, time_info }: StatisticRow): Date[] {
  const earlier = earlierPasses({ timeInfo: readRounds(time_info) }).map(passTime)
  return [etime, ...earlier].filter(Boolean).map((time) => new Date(time))
}

interface TypeCounts {
  days: Record<string, number[]>
  done: Counts
  todo: Counts
  doing: Counts
}

/** The day codes of a year: decimal digit k counts the works of type k + 1. */
function scoreOf(types: readonly TypeCounts[], year: string): number[] {
  return Array.from({ length: daysInYear(Number(year)) }, (_, day) =>
    types.reduce(
      (code, { days }, type) => code + Math.min(days[year]?.[day] ?? 0, DIGIT_MAX) * 10 ** type,
      0,
    ),
  )
}

function widgetDataOf(types: readonly TypeCounts[]): WidgetData {
  const total = (mode: Stage): Counts => {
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

/** By year and day, those records that are neither given up nor archived. */
function computeWidgetData(rows: readonly StatisticRow[]): WidgetData {
  const types = COMMON.TABS.map((): TypeCounts => ({ days: {}, done: {}, todo: {}, doing: {} }))
  for (const row of rows) {
    const counts = types[row.type - 1]
    if (!counts) continue
    const mode = stageOf(row)
    // A work to do counts in the year in which it was noted down.
    if (mode !== 'done') increase(counts[mode], new Date(row.stime || row.created_at).getFullYear())
    for (const date of completions(row)) {
      const year = date.getFullYear()
      counts.days[year] ??= Array(daysInYear(year)).fill(0)
      counts.days[year][dayOfYear(date)] += 1
      increase(counts.done, year)
    }
  }
  return widgetDataOf(types)
}

/** Reads all works of the owner; `countRecord` alone is quicker. */
export async function computeStatistics(database: Database, owner: string): Promise<Statistics> {
  // Few records have several rounds, and only those need theirs.
  const rows = await database.raw<StatisticRow>(
    'SELECT type, stime, etime, created_at, ' +
      "CASE WHEN json_valid(time_info) AND json_array_length(time_info) > 1 THEN time_info ELSE '[]' END AS time_info " +
      "FROM user_items WHERE owner = ? AND status = 0 AND _status != 'deleted'",
    [owner],
  )
  const statisticData = await countRecord(database, owner)
  return { statisticData, widgetData: computeWidgetData(rows) }
}
