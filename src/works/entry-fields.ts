import { COMMON } from '@/constants/common'
import type { TextKey, TextValues, Translate } from '@/i18n/i18n'
import type { TypeKey } from '@/types/item'
import type { CatalogueDetail, MediaType, Work } from '@/types/search'
import { getModeByKey } from '@/utils/item-types'
import { splitNames, textOf } from '@/utils/text'
import {
  type CreditKey,
  type EntryKey,
  type EntryLabels,
  type FactKey,
  LAYOUTS,
  SERIES_LABELS,
  type SharedKey,
  VARIANTS,
} from './entry-layouts'

/** Every type has these, and they outlast a change of type. */
export const SHARED_KEYS: readonly SharedKey[] = ['title', 'subtitle', 'cover', 'desc']
const CREDIT_KEYS: readonly CreditKey[] = ['author', 'publisher', 'translator']

const BOOK_CREDITS: readonly CreditKey[] = ['author', 'translator', 'publisher']

/** The numeric fields and the word that each counts in. */
const UNIT_WORDS = { page: 'page', episodes: 'episode', duration: 'minute' } as const

/** The fields of a work as its type and its catalogue want them. */
export interface EntryFields {
  type: TypeKey
  labels: EntryLabels
  /** The credits that are lists of names; the others are one text. */
  lists: CreditKey[]
  /** The date and the type's numbers. */
  facts: FactKey[]
  /** The credits that are shown, in their order. */
  credits: CreditKey[]
  /** The heading above the credits. */
  group: TextKey
  /** What an empty episode count stands for: "1" or "". */
  defaultEpisodes: string
  /** The credits whose entries are teams. */
  teamCredits: CreditKey[]
  /** All that can be edited, in the order of the form. */
  keys: EntryKey[]
}

/** Unlike `mediaTypeOf` it believes Letterboxd also of a work that is from elsewhere. */
const toldMediaType = (item: Work): MediaType | undefined =>
  item.extra?.letterboxd?.mediaType || item.mediaType || item.tickets?.mediaType

/** Whether a work of the type "movie" is a series. */
export function isSeries(item: Work, detail: CatalogueDetail | null): boolean {
  const mediaType = toldMediaType(item)
  if (mediaType) return mediaType === 'tv'
  if (item.origin === 'hongguo') return true
  return detail?.isTvSeries ?? (!!detail?.premiereDate || Number(item.extra?.episodes) > 1)
}

/** A film has one episode, unless its catalogue may have left out that it is a series. */
function filmEpisodes(item: Work, { isTvSeries, premiereDate, releaseDate }: CatalogueDetail) {
  const doubtful = !toldMediaType(item) && isTvSeries === false && !!premiereDate && !releaseDate
  return item.origin === 'bangumi' || doubtful ? '' : '1'
}

/** Without a record and a detail the plain layout of the type. */
export function entryFields(
  type: TypeKey,
  item: Work = {},
  detail: CatalogueDetail | null = {},
): EntryFields {
  const layout = LAYOUTS[type]
  const variant = VARIANTS[type]?.get(item.origin ?? '') ?? {}
  const { single, teams = [], rareTranslator } = { ...layout, ...variant }
  const known = detail ?? {}
  const film = type === 'movie' && !isSeries(item, known)
  const series = type === 'movie' && !film

  const hidden = rareTranslator && !item.translator?.length && !known.scriptwriter?.length
  const credits = (type === 'book' ? BOOK_CREDITS : CREDIT_KEYS).filter(
    (key) => !(hidden && key === 'translator'),
  )
  const facts: FactKey[] = ['pubdate', ...layout.numbers]
  return {
    type,
    labels: { ...layout.labels, ...variant.labels, ...(series && SERIES_LABELS) },
    lists: CREDIT_KEYS.filter((key) => key !== single),
    facts,
    credits,
    group: variant.group ?? layout.group,
    defaultEpisodes: film ? filmEpisodes(item, known) : '',
    teamCredits: [...teams],
    keys: ['type', ...SHARED_KEYS, ...facts, ...credits],
  }
}

const SHARED_PROMPTS = {
  input_subtitle: 'record_edit_input_subtitle',
  input_author: 'record_edit_input_author',
  input_publisher: 'record_edit_input_publisher',
  input_translator: 'record_edit_input_translator',
  input_pub_date: 'record_edit_input_pubDate',
} as const

const bookLocaleMapping = {
  subtitle: 'record_edit_subtitle',
  author: 'record_edit_book_auth',
  publisher: 'record_edit_book_pub',
  translator: 'record_edit_translator',
  page: 'record_edit_book_pages',
  pub_date: 'record_edit_book_pub_data',
  ...SHARED_PROMPTS,
} as const satisfies Record<string, TextKey>

type LocaleField = keyof typeof bookLocaleMapping
type LocaleMapping = Readonly<Record<LocaleField, TextKey>>

const movieLocaleMapping: LocaleMapping = {
  subtitle: 'record_edit_subtitle',
  author: 'record_edit_movie_auth',
  publisher: 'record_edit_movie_pub',
  translator: 'record_edit_scriptwriter',
  page: 'record_edit_movie_pages',
  pub_date: 'record_edit_movie_pub_data',
  ...SHARED_PROMPTS,
}

const musicLocaleMapping: LocaleMapping = {
  ...movieLocaleMapping,
  author: 'record_edit_music_auth',
  publisher: 'record_edit_music_pub',
  translator: 'record_edit_arranger',
}

const entertainmentLocaleMapping: LocaleMapping = {
  subtitle: 'record_edit_entertainment_subtitle',
  author: 'record_edit_entertainment_auth',
  publisher: 'record_edit_entertainment_pub',
  translator: 'record_edit_entertainment_translator',
  page: 'record_edit_movie_pages',
  pub_date: 'record_edit_entertainment_pub_data',
  input_subtitle: 'record_edit_input_entertainment_subtitle',
  input_author: 'record_edit_input_entertainment_author',
  input_publisher: 'record_edit_input_entertainment_publisher',
  input_translator: 'record_edit_input_entertainment_translator',
  input_pub_date: 'record_edit_input_entertainment_pub_date',
}

/** The label of a field for a type, whatever catalogue the work is from. */
export function localeKeyMapping(field: LocaleField, type: number | string): TextKey {
  const code = Number(type) > 0 || typeof type === 'number' ? Number(type) : getModeByKey(type)
  if (code === COMMON.BOOK) return bookLocaleMapping[field]
  if (code === COMMON.SOUND) return musicLocaleMapping[field]
  return (code === COMMON.ENTERTAINMENT ? entertainmentLocaleMapping : movieLocaleMapping)[field]
}

/** The names in a credit: one text holds several, the entries of a list are one each. */
export const splitCredits = (value: unknown): string[] =>
  Array.isArray(value)
    ? value.map((name) => textOf(name).trim()).filter(Boolean)
    : splitNames(textOf(value), /[,，、;；/\r\n]/)

const isCounted = (field: EntryKey): field is keyof typeof UNIT_WORDS => field in UNIT_WORDS

/** The word after a number; null for fields that are none. */
export function unitKey(field: EntryKey, value: unknown): TextKey | null {
  if (!isCounted(field)) return null
  const word = UNIT_WORDS[field]
  return Number(value) === 1 ? `entry_${word}` : `entry_${word}s`
}

export const isRequired = (field: EntryKey, type: TypeKey): boolean =>
  field === 'title' || (field === 'author' && type !== 'entertainment')

/** A message about a field, by the field's own label. */
export const fieldText = (
  translate: Translate,
  key: TextKey,
  field: string,
  values: TextValues = {},
): string => translate(key, { ...values, field })

export const equalValue = (a: unknown, b: unknown): boolean =>
  JSON.stringify(a) === JSON.stringify(b)
