import { COMMON } from '@/constants/common'
import { builtKey, type Translate } from '@/i18n/i18n'
import type { Stage, TypeKey } from '@/types/item'
import type { CatalogueDetail, PreviewWork } from '@/types/search'
import { DateFormatter } from '@/utils/dates'
import { getKeyByMode } from '@/utils/item-types'
import { splitNames } from '@/utils/text'

/** What careless sources write for a value that they do not have. */
const JUNK_VALUE = /^(NaN|null|undefined|Invalid Date)$/i

const plainText = (value: unknown): string => (value == null ? '' : String(value).trim())

/** A catalogue's value as a person reads it; empty for none. */
export function formatTextValue(value: unknown): string {
  if (Array.isArray(value)) return value.map(formatTextValue).filter(Boolean).join(' / ')
  const text = plainText(value)
  return JUNK_VALUE.test(text) ? '' : text
}

export const firstText = (...values: unknown[]): string =>
  values.map(formatTextValue).find(Boolean) ?? ''

const YEAR = /(?:^|\D)([12]\d{3})(?:\D|$)/

/** The year that a date of whatever form lies in; empty when it tells none. */
export function formatSafeYear(value: unknown): string {
  if (typeof value === 'number' && value >= 1000 && value < 3000) return String(Math.floor(value))
  const text = formatTextValue(value)
  const year = typeof value === 'number' ? undefined : YEAR.exec(text)?.[1]
  if (year || !text) return year ?? ''
  const formatted = DateFormatter(typeof value === 'number' ? value : text, 'YYYY')
  return /^\d{4}$/.test(formatted) ? formatted : ''
}

/** Names in a list, or in one text with signs between them. */
export function toTagList(value: unknown): string[] {
  if (typeof value === 'string') return splitNames(value)
  return Array.isArray(value) ? value.map(plainText).filter(Boolean) : []
}

/** The work's own genres go before those of the catalogue. */
export function extractGenres(
  work: PreviewWork = {},
  detail: CatalogueDetail | null = null,
  max = 3,
): string[] {
  const lists = [work.genre, work.extra?.genre, detail?.genre].map((genre) => [
    ...new Set(toTagList(genre)),
  ])
  return lists.find((list) => list.length > 0)?.slice(0, max) ?? []
}

/** The key of a type that is given as a number, as its digits or as the key itself. */
export function typeKeyOf(type: unknown): TypeKey | 'all' {
  const key = COMMON.TABS.find((tab) => tab === type)
  if (key) return key
  return getKeyByMode(typeof type === 'string' && /^\d+$/.test(type) ? Number(type) : type)
}

/** "Want to read", "watching" and so on; plain words for a work of no known type. */
export function getStatusLabel(type: unknown, stage: Stage, translate: Translate): string {
  const key = typeKeyOf(type)
  return translate(key === 'all' ? stage : builtKey(`${key}_${stage}`))
}
