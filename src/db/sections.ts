import { COMMON } from '@/constants/common'
import { builtKey, t } from '@/i18n/i18n'
import type { ItemType, TypeKey } from '@/types/item'
import type { UserItemWithInfo } from '@/types/record'
import { toMillis } from '@/utils/days'
import { getKeyByMode } from '@/utils/item-types'
import { compare } from '@/utils/lists'
import { earlierPasses, passNumber, passTime, stageOf } from '@/utils/rounds'
import { convertRecordToUserItem } from './conversions'
import type { UserItems } from './models/user-items'

export interface Section {
  title: string
  data: UserItemWithInfo[]
}

type GroupBy = 'month' | 'year'
type DoingSort = 'createdAt' | 'stime' | 'updatedAt'
export type GroupType = 'todo' | 'doing' | 'done' | 'giveup' | 'archive'

/** One line of a list, with the time by which it is ordered and filed. */
interface Entry {
  item: UserItemWithInfo
  time: number
}

interface Entries {
  current: UserItemWithInfo
  /** The rounds before the current one, as entries of their own. */
  earlier: Entry[]
}

const known = new WeakMap<UserItems, Entries>()

/** Made once for each state of a record: lists redraw only the lines that are new. Nobody changes them. */
function entriesOf(record: UserItems): Entries {
  let entries = known.get(record)
  if (!entries) {
    const current = convertRecordToUserItem(record)
    entries = {
      current,
      // Without a date there is nowhere to file it.
      earlier: earlierPasses(current)
        .map((item) => ({ item, time: passTime(item) }))
        .filter(({ time }) => time),
    }
    known.set(record, entries)
  }
  return entries
}

/** The plain form of a record as the sections hold it. */
export const sectionItem = (record: UserItems): UserItemWithInfo => entriesOf(record).current

/** Newest first; of equal times the greater title first. */
function sorted(entries: Entry[]): UserItemWithInfo[] {
  entries.sort((a, b) => b.time - a.time || compare(b.item.title, a.item.title))
  return entries.map(({ item }) => item)
}

const SORT_COLUMNS = { createdAt: 'created_at', stime: 'stime', updatedAt: 'updated_at' } as const

/** One section, or none without records, ordered by a date that falls back to the creation. */
function oneSection(title: string, records: readonly UserItems[], field: DoingSort): Section[] {
  if (records.length === 0) return []
  const entries = records.map((record): Entry => {
    const item = sectionItem(record)
    const described = item.info[field]
    const time =
      record.row[SORT_COLUMNS[field]] ||
      (typeof described === 'string' && toMillis(described)) ||
      record.row.created_at
    return { item, time }
  })
  return [{ title, data: sorted(entries) }]
}

function periodTitle(time: number, groupBy: GroupBy): string {
  const date = new Date(time)
  if (groupBy === 'year') return String(date.getFullYear())
  return `${date.getFullYear()}_${t(builtKey(`month_${date.getMonth() + 1}`))}`
}

/** Everything finished, by month or year, newest first; earlier rounds stand for themselves. */
function finishedSections(
  records: readonly UserItems[],
  groupBy: GroupBy,
  pass: number | undefined,
): Section[] {
  const periods = new Map<number, Entry[]>()
  const file = (entry: Entry) => {
    const date = new Date(entry.time)
    const period = date.getFullYear() * 12 + (groupBy === 'month' ? date.getMonth() : 0)
    const entries = periods.get(period)
    if (entries) entries.push(entry)
    else periods.set(period, [entry])
  }
  for (const record of records) {
    const { current, earlier } = entriesOf(record)
    if (record.row.etime) file({ item: current, time: record.row.etime })
    for (const entry of earlier) {
      if (pass === undefined || passNumber(entry.item) === pass) file(entry)
    }
  }
  return [...periods]
    .sort(([a], [b]) => b - a)
    .map(([, entries]) => ({
      title: periodTitle(entries[0]?.time ?? 0, groupBy),
      data: sorted(entries),
    }))
}

/** English has one word for all types, Chinese one for each. */
function modeTitle(mode: 'todo' | 'doing', type: TypeKey | 'all'): string {
  const own = type === 'all' ? mode : `${type}_${mode}`
  return t([`section_${mode}`, builtKey(own)])
}

interface Grouping {
  itemList: readonly UserItems[]
  groupBy?: GroupBy
  doingSort?: DoingSort
  /** Of the earlier rounds only the one with this number: see `passNumber`. */
  pass?: number
}

/** The sections of a tab: to do, doing, then everything finished. */
export function groupBySection({
  itemList,
  itemType = 'book',
  groupBy = 'month',
  doingSort = 'createdAt',
  sectionOrder = 'todo',
  pass,
}: Grouping & {
  itemType?: TypeKey | 'all'
  sectionOrder?: 'todo' | 'doing'
}): Section[] {
  const records = itemList.filter(({ status }) => status === COMMON.NORMAL)
  const open = (['todo', 'doing'] as const).map((stage) =>
    oneSection(
      modeTitle(stage, itemType),
      records.filter(({ row }) => row.title && stageOf(row) === stage),
      doingSort,
    ),
  )
  if (sectionOrder === 'doing') open.reverse()
  return [...open.flat(), ...finishedSections(records, groupBy, pass)]
}

/** The sections of one status of the records of a type; -1 takes all types. */
export function groupByType({
  itemList,
  groupType,
  itemType,
  groupBy = 'month',
  doingSort = 'createdAt',
  pass,
}: Grouping & { groupType: GroupType; itemType: ItemType | -1 }): Section[] {
  const titled = itemList.filter(
    ({ row }) => row.title && (itemType === -1 || row.type === itemType),
  )
  const normal = titled.filter(({ status }) => status === COMMON.NORMAL)
  const type = getKeyByMode(itemType)
  switch (groupType) {
    case 'todo':
    case 'doing': {
      const records = normal.filter(({ row }) => stageOf(row) === groupType)
      return oneSection(modeTitle(groupType, type), records, doingSort)
    }
    case 'done': {
      const records = normal.filter(({ row }) => row.stime)
      return finishedSections(records, groupBy, pass)
    }
    case 'giveup': {
      const records = titled.filter(({ status }) => status === COMMON.GIVEUP)
      return oneSection(t('record_giveup'), records, 'createdAt')
    }
    case 'archive': {
      const records = titled.filter(({ status }) => status === COMMON.ARCHIVE)
      return oneSection(t('record_archive'), records, 'createdAt')
    }
  }
}
