import { parseChannels, serializeChannels } from '@/utils/channels'
import { toMillis } from '@/utils/days'
import { readList, readObject } from '../columns'
import { readRounds, validLabels, validMembers, validRounds } from '../entries'
import { columnsOf, MERGED_COLUMNS, type Row, type TableName } from '../schema'
import { isSame, mergeEntries, mergeMembers } from './merge-entries'
import { mergeNote } from './merge-notes'
import { mergeRounds } from './merge-rounds'
import type { NoteTexts } from './note-lines'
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

type Members = Record<string, unknown>

const membersOf = (text: unknown): Members => readObject(String(text ?? ''))

const objectMerge =
  (merge: (...sides: [Members, Members, Members]) => Members): Merge =>
  (given, mine, theirs) => {
    const [base, own, other] = [given, mine, theirs].map(membersOf)
    if (isSame(base, own)) return theirs
    if (isSame(base, other)) return mine
    return JSON.stringify(merge(base, own, other))
  }

/** Member by member; those that are only right together are named as wholes. */
const memberMerge = (...wholes: string[][]): Merge =>
  objectMerge((...sides) => mergeMembers(...sides, { wholes }))

const LINK = ['driveId', 'fileId', 'name', 'size', 'md5', 'idPath', 'filePath']

const fileOf = ({ driveId = '', fileId = '' }: Members) => [driveId, fileId]

/** How far was played belongs to the linked file: who has linked another one decides on both. */
function mergeTickets(base: Members, mine: Members, theirs: Members): Members {
  const merged = mergeMembers(base, mine, theirs, { wholes: [LINK] })
  if (isSame(fileOf(mine), fileOf(theirs))) return merged
  const leading = isSame(fileOf(mine), fileOf(base)) ? theirs : mine
  const linked = [...LINK, 'play'].map((name) => [name, leading[name]])
  return { ...merged, ...Object.fromEntries(linked) }
}

const OBJECTS: Record<string, Merge> = {
  extra: memberMerge(),
  tickets: objectMerge(mergeTickets),
  info: memberMerge(['row', 'seat']),
  detail: memberMerge(),
  ticket_time: memberMerge(),
  // A channel has a built-in picture or one of its own.
  options: memberMerge(['img', 'source']),
}

const MERGES: Record<string, Merge> = {
  label_info: listMerge(validLabels, (...lists) => mergeEntries(idOf, ...lists)),
  items: listMerge(validMembers, (...lists) => mergeEntries(idOf, ...lists)),
  time_info: listMerge(validRounds, mergeRounds),
  channel: (base, mine, theirs) => {
    const lists = [String(base ?? ''), mine, theirs].map(parseChannels)
    const merged = serializeChannels(mergeEntries(String, lists[0], lists[1], lists[2]))
    // A text that names no channel stays; the last channel can have been taken out there.
    return merged || (lists[1].length > 0 ? '' : mine)
  },
  ...OBJECTS,
}

/** Both forms of a note are merged together. */
const isNote = (table: TableName, column: string): boolean =>
  table === 'feeds' && columnsOfValue(table, 'content').includes(column)

const TEXTS = ['channel', ...columnsOfValue('feeds', 'content'), ...Object.keys(OBJECTS)]

/** The text of a merged column as `_base` keeps it. */
export const baseValue = (column: string, text: unknown): unknown =>
  TEXTS.includes(column) ? text : readList(String(text))

type Cells = Record<string, Value>

/** The dates of a work are those of its present round; older works have no rounds. */
function mergeTimes(cells: Cells, preferred: Cells, other: Cells): void {
  const source = [preferred, other].find(({ time_info }) => time_info === cells.time_info)
  const [round] = readRounds(String(cells.time_info))
  cells.stime = source ? source.stime : toMillis(round?.stime)
  cells.etime = source ? source.etime : toMillis(round?.etime)
}

/**
 * Stands for the past that two rows have not had in common: every entry of a list stays, and so does a
 * member that the server lacks, for it was never taken out there.
 */
function commonPart(name: string, before: unknown, theirs: Value): unknown {
  if (!(name in OBJECTS)) return undefined
  const there = membersOf(theirs)
  const common = Object.entries(membersOf(before)).filter(([member]) => member in there)
  return JSON.stringify(Object.fromEntries(common))
}

const noteIn = ({ content, content_json }: Members): NoteTexts | undefined =>
  typeof content === 'string' && typeof content_json === 'string'
    ? { content, content_json }
    : undefined

/**
 * The server's row with what has changed here since the last sync: value by value, lists entry by
 * entry, objects member by member, notes paragraph by paragraph. Another device may have made the same
 * row; then both count. They do so too when a server that was set back has `lost` changes that it once
 * got. Nobody knows which: a row that is newer here counts as changed here.
 */
export function mergeRow<T extends TableName>(
  table: T,
  local: Row<T>,
  pulled: Row<T>,
  lost = false,
): Row<T> {
  const isNew = local._status === 'created'
  const isNewer = lost && !isNew && local.updated_at > pulled.updated_at
  const noted = isNewer ? Object.keys(columnsOf(table)) : local._changed.split(',').filter(Boolean)
  const merged = MERGED_COLUMNS[table]
  const isUnrelated = isNew || lost
  const base = isNewer ? {} : readObject<Members>(local._base)
  const [mine, theirs]: [Cells, Cells] = [{ ...local }, { ...pulled }]
  const cells = { ...theirs }

  const changed = new Set(
    [...noted, ...(isUnrelated ? merged : [])].flatMap((c) => columnsOfValue(table, c)),
  )
  for (const name of changed) {
    if (!(name in cells) || mine[name] === theirs[name] || isNote(table, name)) continue
    if (!merged.includes(name)) {
      cells[name] = mine[name]
      continue
    }
    // A list that did not change here belongs to a value that did.
    const before = noted.includes(name) ? base[name] : baseValue(name, mine[name])
    const past = isUnrelated ? commonPart(name, before, theirs[name]) : before
    cells[name] = MERGES[name](past, String(mine[name]), String(theirs[name]))
  }
  const [own, other] = [noteIn(mine), noteIn(theirs)]
  if (own && other && changed.has('content_json')) {
    const changes = noted.map((name) => [name, base[name]])
    // Older versions of the app have noted no text.
    const before = noteIn({ ...mine, ...Object.fromEntries(changes) })
    Object.assign(cells, mergeNote(lost && !isNew ? undefined : before, own, other))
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
