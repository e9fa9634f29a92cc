import type { ItemType, TypeKey } from '@/types/item'
import type { TimeInfoRound } from '@/types/record'
import { parseChannels } from '@/utils/channels'
import { toMillis } from '@/utils/days'
import { resolveThumb as starsOf } from '@/utils/thumb'

/** Milliseconds, an ISO text or a date; 0 and "" mean none. */
export type RecordDate = string | number | Date | null | undefined

/** What filter and sort read of a record, be it in its plain form or as its row holds it. */
export interface RecordValues {
  id?: string
  title?: string
  author?: readonly string[] | string
  type?: ItemType | TypeKey | 0
  stime?: RecordDate
  etime?: RecordDate
  createdAt?: RecordDate
  thumb?: number | string | null
  /** The current round first. */
  timeInfo?: readonly (TimeInfoRound | null)[] | null
  /** Which of the rounds an entry stands for. */
  shua?: number
  labelInfo?: readonly { id: string }[] | null
  /** Channel ids, joined with ",". */
  channel?: string | null
}

/** Milliseconds, or null for what is no date. The instant 0 is none either. */
export const parseRecordTimestamp = (value: RecordDate): number | null => toMillis(value) || null

/** The stars of a stored rating. Unlike the badge it reads texts, and anything below 0 as none. */
export function resolveThumb(thumb: number | string | null | undefined): number | null {
  if (thumb == null || thumb === '') return null
  const code = Number(thumb)
  return Number.isFinite(code) && code >= 0 ? starsOf(code) : null
}

export const isThumbUnset = (thumb: number | string | null | undefined): boolean =>
  resolveThumb(thumb) === null

/** Of a record or of its channel text. */
export function isChannelUnset(source: RecordValues | string | null | undefined): boolean {
  const text = typeof source === 'object' ? source?.channel : source
  return parseChannels(text).length === 0
}

/** Of a record or of its labels. */
export function isLabelUnset(
  source: RecordValues | readonly { id: string }[] | null | undefined,
): boolean {
  const labels = source && 'length' in source ? source : source?.labelInfo
  return !labels?.length
}
