import { parseChannels, serializeChannels } from '@/utils/channels'
import { readList, readObject, toMillis } from '../columns'
import { readRounds, soundLabels, soundMembers, soundRounds } from '../entries'
import { MERGED_COLUMNS, type Row, type TableName } from '../schema'
import { isSame, mergeEntries } from './merge-entries'
import { mergeRounds } from './merge-rounds'
import type { Value } from './values'

/** What is only right together is one value. */
const VALUES: Partial<Record<TableName, readonly (readonly string[])[]>> = {
  user_items: [['time_info', 'stime', 'etime']],
  feeds: [['content', 'content_json']],
}

/** The columns that one value with this one. */
export const columnsOfValue = (table: TableName, column: string): readonly string[] =>
  VALUES[table]?.find((columns) => columns.includes(column)) ?? [column]

/** Entries without an id are told apart by all that they are. */
const idOf = (entry: { id: string }): string => entry.id || JSON.stringify(entry)

/** Texts as the columns hold them; the base as `_base` does. */
type Merge = (base: unknown, mine: string, theirs: string) => string

const listMerge =
  <T>(
    sound: (given: readonly unknown[]) => T[],
    merge: (...lists: [T[], T[], T[]]) => T[],
  ): Merge =>
  (given, mine, theirs) => {
    const base = sound(Array.isArray(given) ? given : [])
    const [own, other] = [sound(readList(mine)), sound(readList(theirs))]
    if (isSame(base, own)) return theirs
    if (isSame(base, other)) return mine
    return JSON.stringify(merge(base, own, other))
  }

const MERGES: Record<string, Merge> = {
  label_info: listMerge(soundLabels, (...lists) => mergeEntries(idOf, ...lists)),
  items: listMerge(soundMembers, (...lists) => mergeEntries(idOf, ...lists)),
  time_info: listMerge(soundRounds, mergeRounds),
  channel: (base, mine, theirs) => {
    const lists = [String(base ?? ''), mine, theirs].map(parseChannels)
    const merged = serializeChannels(mergeEntries(String, lists[0], lists[1], lists[2]))
    // A text that names no channel stays; the last channel can have been taken out there.
    return merged || (lists[1].length > 0 ? '' : mine)
  },
}

/** The text of a merged column as `_base` keeps it. */
export const baseValue = (column: string, text: unknown): unknown =>
  column === 'channel' ? text : readList(String(text))

type Cells = Record<string, Value>

/** The dates of a work are those of its present round; older works have no rounds. */
function mergeTimes(cells: Cells, preferred: Cells, other: Cells): void {
  const source = [preferred, other].find(({ time_info }) => time_info === cells.time_info)
  const [round] = readRounds(String(cells.time_info))
  cells.stime = source ? source.stime : toMillis(round?.stime)
  cells.etime = source ? source.etime : toMillis(round?.etime)
}

/**
 * The server's row with what has changed here since the last sync: value by value, lists entry by
 * entry. Another device may have made the same row; then the lists of both count.
 */
export function mergeRow<T extends TableName>(table: T, local: Row<T>, pulled: Row<T>): Row<T> {
  const isNew = local._status === 'created'
  const noted = local._changed.split(',').filter(Boolean)
  const merged = MERGED_COLUMNS[table]
  const base = isNew ? {} : readObject<Record<string, unknown>>(local._base)
  const [mine, theirs]: [Cells, Cells] = [{ ...local }, { ...pulled }]
  const cells = { ...theirs }

  const changed = new Set(
    [...noted, ...(isNew ? merged : [])].flatMap((c) => columnsOfValue(table, c)),
  )
  for (const name of changed) {
    if (!(name in cells)) continue
    const isList = merged.includes(name)
    // A list that did not change here belongs to a value that did.
    const before = isNew || noted.includes(name) ? base[name] : baseValue(name, mine[name])
    cells[name] = isList
      ? MERGES[name](before, String(mine[name]), String(theirs[name]))
      : mine[name]
  }
  if (changed.has('time_info')) {
    const isChanged = noted.some((name) => columnsOfValue(table, name).includes('time_info'))
    mergeTimes(cells, ...(isChanged ? ([mine, theirs] as const) : ([theirs, mine] as const)))
  }

  const differing = [...changed].filter((name) => cells[name] !== theirs[name])
  if (differing.length === 0) return pulled
  const bases = differing
    .filter((name) => merged.includes(name))
    .map((name) => [name, baseValue(name, theirs[name])])
  return {
    ...pulled,
    ...cells,
    updated_at: Math.max(local.updated_at, pulled.updated_at),
    _status: 'updated',
    _changed: differing.join(','),
    _base: JSON.stringify(Object.fromEntries(bases)),
  }
}
