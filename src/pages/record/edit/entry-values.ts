import { COMMON } from '@/constants/common'
import type { TextValues, Translate } from '@/i18n/i18n'
import type { TypeKey } from '@/types/item'
import type { RootParams } from '@/types/routes'
import type { CatalogueDetail, Work } from '@/types/search'
import { isCalendarDay } from '@/utils/dates'
import { getImageUrl } from '@/utils/images'
import { getKeyByMode } from '@/utils/item-types'
import { textOf } from '@/utils/text'
import {
  type EntryFields,
  entryFields,
  fieldText,
  isRequired,
  SHARED_KEYS,
  splitCredits,
} from '@/works/entry-fields'
import type { CreditKey, EntryKey, FactKey, SharedKey } from '@/works/entry-layouts'
import { resolvedMovieDate } from '@/works/film-dates'
import { isSelfCreatedItem, realDesc } from '@/works/work-detail'

/** A text; for some credits a list of names: the fields of the type say for which. */
export type FieldValue = string | string[]

/** What the form of a work shows; numbers are texts, empty when unset. */
export type EntryValues = { type: TypeKey } & Record<SharedKey, string> &
  Record<FactKey, string> &
  Record<CreditKey, FieldValue>

/** What the user changed: the shared fields once, the others for each type. */
export type EntryEdits = { [K in 'common' | TypeKey]?: Partial<EntryValues> }

export type EntryParams = Pick<
  NonNullable<RootParams['UserItemEdit']>,
  'itemType' | 'detail' | 'itemDesc' | 'itemPage' | 'itemEpisodes' | 'itemDuration'
>

const WRITTEN_DATE = /^(\d{4})[-./年](\d{1,2})[-./月](\d{1,2})日?$/

/** A day in one form, however it is written; any other text as it is. */
export function displayDate(value: unknown): string {
  const text = textOf(value)
  const [year, month, day] = WRITTEN_DATE.exec(text.trim())?.slice(1) ?? []
  return year && isCalendarDay(Number(year), Number(month), Number(day))
    ? [year, month.padStart(2, '0'), day.padStart(2, '0')].join('-')
    : text
}

function typeOf({ itemType }: EntryParams, record: Work | null): TypeKey {
  const named = COMMON.TABS.find((key) => key === itemType)
  const key = record ? getKeyByMode(record.type) : (named ?? getKeyByMode(Number(itemType)))
  return key === 'all' ? 'book' : key
}

/** A catalogue's work without a synopsis of its own shows what the catalogue tells of it. */
function borrowedDetail(
  { detail }: EntryParams,
  record: Work | null,
  uid: string,
): CatalogueDetail {
  const own = !record || isSelfCreatedItem(record, uid) || record.extra?.localDetail
  return own || realDesc(record.desc).trim() ? {} : (detail ?? {})
}

/** The first count that is there, even if it is 0 and shows as none. */
function countOf(...values: unknown[]): string {
  const found = values.find((value) => value !== undefined && value !== null)
  return Number(found) > 0 ? textOf(found) : ''
}

const firstFilled = (...credits: (FieldValue | undefined)[]): FieldValue =>
  credits.find((credit) => credit?.length) ?? ''

/** The values that the form opens with. The detail for dates may be a newer one than the route's. */
export function initialEntry(
  params: EntryParams,
  record: Work | null,
  uid: string,
  dateDetail: CatalogueDetail | null | undefined = params.detail,
): EntryValues {
  const type = typeOf(params, record)
  const work = record ?? {}
  const { extra = {} } = work
  const lent = borrowedDetail(params, record, uid)
  const fields = entryFields(type, work, dateDetail)
  const credit = (key: CreditKey, value: FieldValue): FieldValue => {
    if (fields.lists.includes(key)) return splitCredits(value)
    return Array.isArray(value) ? value.join(' / ') : textOf(value)
  }
  const count = (key: FactKey, ...values: unknown[]): string =>
    fields.facts.includes(key) ? countOf(...values) : ''
  const dates = [work.pubdate, lent.pubDate, lent.releaseDate, lent.premiereDate]
  return {
    type,
    title: textOf(work.title),
    subtitle: work.subtitle || lent.subtitle || '',
    cover: getImageUrl(work),
    desc: realDesc(work.desc) || params.itemDesc || realDesc(lent.desc),
    pubdate:
      type === 'movie'
        ? resolvedMovieDate(work, dateDetail).date
        : displayDate(dates.find(Boolean)),
    author: credit('author', firstFilled(work.author, lent.authors, lent.actor)),
    publisher: credit('publisher', firstFilled(work.publisher, lent.publisher, lent.director)),
    translator: credit(
      'translator',
      firstFilled(work.translator, lent.translators, lent.scriptwriter),
    ),
    page: count('page', extra.page, extra.pages, lent.pages, params.itemPage),
    episodes:
      count('episodes', extra.episodes, lent.episodes, params.itemEpisodes) ||
      fields.defaultEpisodes,
    duration: count('duration', extra.duration, lent.duration, params.itemDuration),
  }
}

/** The form as it stands for a type: what the record has of it, then what the user changed. */
export function activeEntry(
  initial: EntryValues,
  edits: EntryEdits,
  type: TypeKey,
  fields: EntryFields,
): EntryValues {
  const none = (key: CreditKey): FieldValue => (fields.lists.includes(key) ? [] : '')
  const fresh = {
    pubdate: '',
    page: '',
    episodes: fields.defaultEpisodes,
    duration: '',
    author: none('author'),
    publisher: none('publisher'),
    translator: none('translator'),
  }
  const base = type === initial.type ? initial : { ...initial, ...fresh }
  return { ...base, ...edits.common, ...edits[type], type }
}

const isShared = (field: EntryKey): boolean => SHARED_KEYS.some((key) => key === field)

export function applyField<K extends EntryKey>(
  edits: EntryEdits,
  type: TypeKey,
  field: K,
  value: EntryValues[K],
): EntryEdits {
  const member = isShared(field) ? 'common' : type
  return { ...edits, [member]: { ...edits[member], [field]: value } }
}

/** An episode count left blank is the one that it stands for. */
export const normalizeFieldValue = (
  fields: EntryFields,
  field: EntryKey,
  value: FieldValue,
): FieldValue =>
  field === 'episodes' && typeof value === 'string' && !value.trim()
    ? fields.defaultEpisodes || value
    : value

const MOST_LETTERS: Partial<Record<EntryKey, number>> = { title: 50, subtitle: 200 }
const COUNTS: readonly EntryKey[] = ['page', 'episodes', 'duration']

const isCount = (text: string): boolean =>
  /^[1-9]\d*$/.test(text) && Number.isSafeInteger(Number(text))

function isDate(text: string): boolean {
  if (!/^\d{4}(-\d{2}(-\d{2})?)?$/.test(text)) return false
  const [year, month = 1, day = 1] = text.split('-').map(Number)
  return isCalendarDay(year, month, day)
}

/** What is wrong with a trimmed value, for the user; nothing when it can be saved. */
export function validation(
  translate: Translate,
  fields: EntryFields,
  field: EntryKey,
  value: FieldValue,
): string | undefined {
  const say = (key: Parameters<typeof fieldText>[1], values?: TextValues) =>
    fieldText(translate, key, translate(fields.labels[field]), values)

  if (value.length === 0) return isRequired(field, fields.type) ? say('entry_required') : undefined
  const max = MOST_LETTERS[field]
  if (max && value.length > max) return say('entry_limit', { max })
  if (typeof value !== 'string') return undefined
  if (COUNTS.includes(field) && !isCount(value)) return say('entry_positive')
  if (field === 'pubdate' && !isDate(value)) return say('entry_date_error')
  return undefined
}
