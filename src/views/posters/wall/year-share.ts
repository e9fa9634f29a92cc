/*
 * Gathers what a shared card tells of a year or month and words it as lines. readYearShare turns
 * the time into a range and reads from the database which works of the owner ended in it and how
 * many notes were written. summaryLines then joins that result with the counts per type from the
 * statistics; it reads nothing itself and computes from its arguments.
 */
import type { Database } from '@/db/database'
import { readLabels } from '@/db/entries'
import type { WidgetConfig, WidgetData } from '@/state/statistics'
import { typeColorOf } from '@/theme/type-colors'
import type { LabelRef } from '@/types/record'
import { rangeOfYear } from '@/utils/days'
import type { Covers } from '@/utils/images'
import { resolveThumb } from '@/utils/thumb'
import { getMonthRange } from '@/views/statistics/months'
import { getThemeColorsForSurface } from '@/views/statistics/widget-look'
import { getMonthDoneByType, getYearlyCategoryStats } from '@/views/statistics/year-figures'

/** A year, or one month of it, which counts from 1. */
export interface SharedYear {
  year: number
  month?: number
}

/** What the record tells of the time. */
export interface YearShare {
  /** Those that ended in it. */
  works: readonly Covers[]
  fiveStars: number
  notes: number
  /** The name of the label that most of the works have; empty without any. */
  topLabel: string
}

export interface SummaryLine {
  prefix: string
  count: string
  unit?: string
  color?: string
  star?: boolean
}

/**
 * The place in this list is the number of the type, so its order must follow that of the counts in
 * summaryLines. A type beyond the list still gets a line, but without words.
 */
const TYPE_LINES = [
  ['读了', '本书'],
  ['看了', '部影视'],
  ['听了', '部作品'],
  ['去了', '场演出'],
  ['玩了', '款游戏'],
] as const

/**
 * Both ends belong to the range, as the queries compare with >= and <=. A month of 0 counts as
 * none and gives the whole year.
 */
function rangeOf({ year, month }: SharedYear): [start: number, end: number] {
  if (!month) return rangeOfYear(year)
  const { start, end } = getMonthRange(year, month)
  return [start, end]
}

/**
 * Counts by id, so two labels of the same name stay apart, and a label that one work lists twice
 * counts twice. For x, y, z, y, x the answer is x, whose two uses tie with those of y but which
 * was met first.
 */
function topLabelOf(labels: readonly LabelRef[]): string {
  const uses = new Map<string, { content: string; count: number }>()
  for (const { id, content } of labels) {
    const label = uses.get(id) ?? { content, count: 0 }
    label.count += 1
    uses.set(id, label)
  }
  let top = { content: '', count: 0 }
  // Of equal ones the first holds.
  for (const label of uses.values()) if (label.count > top.count) top = label
  return top.content
}

export async function readYearShare(
  database: Database,
  owner: string,
  time: SharedYear,
): Promise<YearShare> {
  const [start, end] = rangeOf(time)
  const [works, notes] = await Promise.all([
    database
      .get('user_items')
      .queryColumns(['image', 'custom_image', 'thumb', 'label_info'], (query) =>
        query.where('owner', '=', owner).where('etime', '>=', start).where('etime', '<=', end),
      )
      .fetch(),
    database
      .get('feeds')
      .query((query) =>
        query
          .where('owner', '=', owner)
          .where('created_at', '>=', start)
          .where('created_at', '<=', end),
      )
      .count(),
  ])
  return {
    works: works.map(({ image, custom_image }) => ({ image, customImage: custom_image })),
    fiveStars: works.filter(({ thumb }) => resolveThumb(thumb) === 5).length,
    notes,
    topLabel: topLabelOf(works.flatMap(({ label_info }) => readLabels(label_info))),
  }
}

/** What was done, most of all and best: a line for each that there is something to tell of. */
export function summaryLines(
  { year, month }: SharedYear,
  { fiveStars, notes, topLabel }: YearShare,
  statistics: WidgetData,
  theme: WidgetConfig['theme'],
): SummaryLine[] {
  const counts = month
    ? getMonthDoneByType(statistics, year, month)
    : getYearlyCategoryStats(statistics, year).categories
  const colors = getThemeColorsForSurface(theme)
  const lines = counts.flatMap(({ count }, type): SummaryLine[] => {
    // Skipped here and not filtered out beforehand, since `type` is the index in `counts` and
    // picks both the words and the colour.
    if (count === 0) return []
    const [prefix = '', unit = ''] = TYPE_LINES[type] ?? []
    return [{ prefix, count: String(count), unit, color: typeColorOf(type, colors) }]
  })
  return [
    ...lines,
    ...(fiveStars > 0
      ? [{ prefix: '打了', count: String(fiveStars), unit: '次5', star: true }]
      : []),
    ...(notes > 0 ? [{ prefix: '写了', count: String(notes), unit: '条感想' }] : []),
    ...(topLabel ? [{ prefix: '常用标签', count: topLabel }] : []),
  ]
}
