import type { ItemType } from '@/types/item'
import type { UserItemExtra } from '@/types/record'
import type { CatalogueDetail } from '@/types/search'
import { getModeByKey } from '@/utils/item-types'
import { type EntryFields, equalValue } from '@/works/entry-fields'
import type { CreditKey, EntryKey } from '@/works/entry-layouts'
import { resolvedMovieDate } from '@/works/film-dates'
import { isSelfCreatedItem, realDesc } from '@/works/work-detail'
import { type EntryValues, type FieldValue, normalizeFieldValue } from './entry-values'
import type { StoredRecord } from './useStoredRecord'

/** What the store writes of a work; a new one has no id yet, and the editor adds its cover. */
export interface EntryPayload {
  id?: string
  did: string
  image?: string
  type: ItemType
  origin: string
  title: string
  subtitle: string
  desc: string
  pubdate: string
  author: string[]
  publisher: string
  translator: string
  extra: UserItemExtra
}

/** What became of the description of a work in the form. */
interface Edited {
  record: StoredRecord | null
  initial: EntryValues
  values: EntryValues
  fields: EntryFields
  typeChanged: boolean
  /** Whether the user left a field of a stored record alone. */
  untouched: (key: EntryKey) => boolean
}

/** They describe the work as one of its former type. */
const MEMBERS_OF_TYPE = [
  'movieDateHint',
  'regionalDates',
  'pubdateEdited',
  'page',
  'episodes',
  'duration',
  'pages',
]

const isMissing = (value: unknown): boolean => value === undefined || value === null

function writeCounts(extra: UserItemExtra, { record, values, fields, ...edited }: Edited): void {
  for (const key of fields.facts) {
    if (key === 'pubdate') continue
    const value = normalizeFieldValue(fields, key, values[key])
    const untouched = edited.untouched(key)
    const missing = isMissing(extra[key]) && (key !== 'page' || isMissing(extra.pages))
    // The count that every film has is not worth storing, unless the user set it in place of another.
    const usual =
      key === 'episodes' &&
      !!value &&
      value === fields.defaultEpisodes &&
      (edited.typeChanged || !record || (untouched && missing))
    if (usual || (untouched && !(missing && value))) continue
    if (key === 'page') delete extra.pages
    if (value) extra[key] = Number(value)
    else delete extra[key]
  }
}

/** Which dates and texts are the user's own now, so that no catalogue fills them again. */
function markEdits(
  extra: UserItemExtra,
  { record, initial, values, typeChanged, untouched }: Edited,
  dateDetail: CatalogueDetail | null | undefined,
  dateCleared: boolean,
): void {
  if (values.type === 'movie') {
    const { regional } = resolvedMovieDate(record ?? {}, dateDetail)
    if (!typeChanged && regional) extra.regionalDates = regional
    if (typeChanged || dateCleared || !untouched('pubdate')) extra.pubdateEdited = true
    if (extra.pubdateEdited || values.pubdate) delete extra.movieDateHint
  }
  const emptied = (key: 'page' | 'publisher') => !!initial[key]?.length && !values[key]?.length
  if (typeChanged || emptied('page') || emptied('publisher') || !values.desc) {
    extra.localDetail = true
  }
}

/**
 * The stored value as long as the user left it alone. What only a catalogue's detail showed is
 * written, and so is the full date of a film.
 */
function chosen<T extends FieldValue>(
  key: 'title' | 'subtitle' | 'desc' | 'pubdate' | CreditKey,
  stored: T | undefined,
  { values, fields, untouched }: Edited,
): T | FieldValue {
  const current = fields.keys.includes(key) ? values[key] : ''
  const isFilmDate = key === 'pubdate' && values.type === 'movie' && !!current
  const isPlaceholder = key === 'desc' && !!stored && !realDesc(String(stored))
  const stays = untouched(key) && !isFilmDate && !isPlaceholder
  return stays && stored !== undefined && (stored.length || !current.length) ? stored : current
}

const oneText = (value: FieldValue): string => (Array.isArray(value) ? value.join(',') : value)

function names(value: FieldValue): string[] {
  if (Array.isArray(value)) return value
  return value ? [value] : []
}

/** The record to store for what the form shows. */
export function entryPayload(
  record: StoredRecord | null,
  initial: EntryValues,
  values: EntryValues,
  fields: EntryFields,
  uid: string,
  routeDetail: CatalogueDetail | null | undefined,
  dateDetail: CatalogueDetail | null | undefined = routeDetail,
  dateCleared = false,
): EntryPayload {
  const typeChanged = initial.type !== values.type
  const untouched = (key: EntryKey): boolean =>
    !!record &&
    !typeChanged &&
    equalValue(normalizeFieldValue(fields, key, values[key]), initial[key])
  const edited: Edited = { record, initial, values, fields, typeChanged, untouched }

  const extra: UserItemExtra = { ...record?.extra }
  if (typeChanged) for (const member of MEMBERS_OF_TYPE) delete extra[member]
  writeCounts(extra, edited)
  const genre = routeDetail?.genre
  if (!typeChanged && !extra.genre && genre?.length) extra.genre = genre
  if (record && !isSelfCreatedItem(record, uid)) {
    markEdits(extra, edited, dateDetail, dateCleared)
  }

  const text = (key: 'title' | 'subtitle' | 'desc' | 'pubdate' | 'publisher' | 'translator') =>
    oneText(chosen(key, record?.[key], edited))
  return {
    type: (untouched('type') && record?.type) || getModeByKey(values.type),
    origin: record ? (record.origin ?? '') : uid,
    title: text('title'),
    subtitle: text('subtitle'),
    desc: text('desc'),
    pubdate: text('pubdate'),
    author: names(chosen('author', record?.author, edited)),
    publisher: text('publisher'),
    translator: text('translator'),
    extra,
    ...(record
      ? { id: record.id, did: record.did, image: record.image }
      : { did: uid.slice(0, 10) + String(Date.now()).slice(-10) }),
  }
}
