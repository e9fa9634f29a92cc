/*
 * Decides whether a record passes a filter, by testing search text, type, stage, year, rating,
 * passes, label, channel and group one after the other until one fails. A field that is not active
 * lets the record through, so an empty filter keeps everything. Values are read through the
 * helpers for stored records, because dates, ratings and types come in several forms. Nothing here
 * changes a record.
 */
import type { ItemType, TypeKey } from '@/types/item'
import { parseChannels } from '@/utils/channels'
import { TYPE_KEY_TO_CODE } from '@/utils/item-types'
import { passesOf, passNumber, stageOf } from '@/utils/rounds'
import {
  FILTER_ALL,
  FILTER_UNSET,
  isActive,
  RECORD_TYPES,
  type RecordFilter,
} from './record-filter'
import {
  isChannelUnset,
  isLabelUnset,
  isThumbUnset,
  parseRecordTimestamp,
  type RecordDate,
  type RecordValues,
  resolveThumb,
} from './record-values'

export interface RecordMatchOptions extends Partial<RecordFilter> {
  /** Searched for in title and authors. */
  searchKey?: string
  /** Which date decides the year: that of a mode or "recommend"; by default that of `mode`. */
  yearMode?: typeof FILTER_ALL | string
  /**
   * Leaves out records whose type is neither a known key nor a known code, such as 0.
   */
  knownTypesOnly?: boolean
  /** "exact" picks the entry of the n-th pass; "atLeast" works with n passes or more. */
  shiaMatchMode?: 'exact' | 'atLeast'
  /** The labels of a group; goes before `itemGroup`. */
  itemGroupLabels?: ReadonlySet<string> | null
  /**
   * Label ids by group id, used to look up `itemGroup`; without this map an active group matches
   * nothing.
   */
  groupLabelMap?: ReadonlyMap<string, ReadonlySet<string>> | null
}

/**
 * Records hold their type as a key or as a code, so both forms are listed.
 */
const KNOWN_TYPES: ReadonlySet<unknown> = new Set([
  ...RECORD_TYPES,
  ...Object.values(TYPE_KEY_TO_CODE),
])

function matchRecordSearch(record: RecordValues, searchKey: string | undefined): boolean {
  const key = (searchKey ?? '').trim().toLowerCase()
  if (key === '') return true
  const { title = '', author = '' } = record
  // Joined with a space, so a search may run across two authors: "b c" finds "A B" and "C D".
  // Title and authors are searched apart, so no match can begin in one and end in the other.
  const authors = typeof author === 'string' ? author : author.join(' ')
  return title.toLowerCase().includes(key) || authors.toLowerCase().includes(key)
}

const matchRecordMode = (record: RecordValues, mode: RecordFilter['mode']): boolean =>
  !isActive(mode) || stageOf(record) === mode

/**
 * Several dates mean that one of them in the wanted year is enough. A mode that is not listed,
 * such as -1 or "", makes the caller fall back to the latest stage.
 */
const DECIDING_DATES: ReadonlyMap<unknown, (record: RecordValues) => RecordDate[]> = new Map([
  ['todo', ({ createdAt }: RecordValues) => [createdAt]],
  ['doing', ({ stime }) => [stime]],
  ['done', ({ etime }) => [etime]],
  ['recommend', ({ stime, etime }) => [stime, etime]],
])

/**
 * The first usable date in this order wins, and 0 or "" is passed over. With no usable date the
 * list holds undefined, which matches no year.
 */
const latestStage = ({ etime, stime, createdAt }: RecordValues): RecordDate[] => [
  [etime, stime, createdAt].find((date) => parseRecordTimestamp(date) !== null),
]

/** By the local calendar; without a mode the latest stage that the record has reached decides. */
export function matchRecordYear(
  record: RecordValues,
  year: number,
  yearMode: RecordMatchOptions['yearMode'] = FILTER_ALL,
): boolean {
  // NaN passes for an active value, so it needs a check of its own; without it no record would
  // match.
  if (!isActive(year) || Number.isNaN(year)) return true
  const dates = (DECIDING_DATES.get(yearMode) ?? latestStage)(record)
  return dates.some((date) => {
    const time = parseRecordTimestamp(date)
    return time !== null && new Date(time).getFullYear() === year
  })
}

/** An unknown name imposes nothing. */
function matchType(record: RecordValues, type: TypeKey | ItemType): boolean {
  // A wanted key is also tried as its code, so "movie" finds records with 2 and with "movie". A
  // wanted code is not turned back into a key: 2 does not find "movie".
  const code = typeof type === 'string' ? TYPE_KEY_TO_CODE[type] : type
  return code === undefined || record.type === code || record.type === type
}

/**
 * Stars are compared exactly, so a stored 45, which is 4.5 stars, does not answer a choice of 4.
 */
const matchThumb = ({ thumb }: RecordValues, wanted: typeof FILTER_UNSET | number): boolean =>
  wanted === FILTER_UNSET ? isThumbUnset(thumb) : resolveThumb(thumb) === wanted

function matchPasses(
  record: RecordValues,
  passes: number,
  mode: RecordMatchOptions['shiaMatchMode'],
): boolean {
  const { timeInfo } = record
  // Unknown rounds match no number of passes, not even with "atLeast".
  if (!timeInfo) return false
  // "atLeast" counts the rounds of the whole work, whichever entry this is. Otherwise the entry's
  // own number counts: of three rounds, shua 1 is the second pass, so it matches 2 and not 3.
  return mode === 'atLeast' ? timeInfo.length >= passes : passNumber(record) === passes
}

const hasLabel = ({ labelInfo }: RecordValues, isWanted: (id: string) => boolean): boolean =>
  labelInfo?.some(({ id }) => isWanted(id)) ?? false

const matchLabel = (record: RecordValues, wanted: string): boolean =>
  wanted === FILTER_UNSET ? isLabelUnset(record) : hasLabel(record, (id) => id === wanted)

/**
 * Compares whole ids, since a search in the joined text would let "q" find "qq".
 */
const matchChannel = (record: RecordValues, wanted: string): boolean =>
  wanted === FILTER_UNSET ? isChannelUnset(record) : parseChannels(record.channel).includes(wanted)

function matchGroup(record: RecordValues, options: RecordMatchOptions): boolean {
  const { itemGroup, itemGroupLabels, groupLabelMap } = options
  // A given set of labels restricts even when no group is chosen, and an empty set lets nothing
  // pass. Only null or undefined hands over to the group.
  if (!itemGroupLabels && !isActive(itemGroup)) return true
  // A group that is not known has no labels, so nothing passes.
  const labels = itemGroupLabels ?? groupLabelMap?.get(String(itemGroup))
  return hasLabel(record, (id) => labels?.has(id) ?? false)
}

export function matchRecordFilter(record: RecordValues, options: RecordMatchOptions = {}): boolean {
  const { type, mode, selectYear, thumb, itemShia, itemLabel, itemChannel } = options
  // The year mode falls back to the mode only when it is null or undefined; an empty text stays
  // and means the latest stage.
  return (
    matchRecordSearch(record, options.searchKey) &&
    (!options.knownTypesOnly || KNOWN_TYPES.has(record.type)) &&
    (!isActive(type) || matchType(record, type)) &&
    (!isActive(mode) || matchRecordMode(record, mode)) &&
    (!isActive(selectYear) || matchRecordYear(record, selectYear, options.yearMode ?? mode)) &&
    (!isActive(thumb) || matchThumb(record, thumb)) &&
    (!isActive(itemShia) || matchPasses(record, itemShia, options.shiaMatchMode)) &&
    (!isActive(itemLabel) || matchLabel(record, itemLabel)) &&
    (!isActive(itemChannel) || matchChannel(record, itemChannel)) &&
    matchGroup(record, options)
  )
}

/**
 * Gives a new list with the same record objects in their old order; no list at all gives an empty
 * one.
 */
export const filterRecords = <T extends RecordValues>(
  records: readonly T[] | null | undefined,
  options?: RecordMatchOptions,
): T[] => (records ?? []).filter((record) => matchRecordFilter(record, options))

/** One entry for each round of each record. */
export const expandMultiShuaItems = <T extends RecordValues & { stime?: string; etime?: string }>(
  items: readonly T[] | null | undefined,
): (T & { shua: number })[] => (items ?? []).flatMap((item) => passesOf(item))
