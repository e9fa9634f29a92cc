import { resolveThumb } from '@/utils/thumb'
import { type RowProgress, resolveProgress } from '@/views/records/progress'
import type { RecordItem } from '@/views/records/record-item'
import { parseRecordTimestamp, type RecordDate } from '@/views/records/record-values'

/** A date as tickets print it: "2024.03.15", and short "24.03.15". */
export interface TicketDate {
  full: string
  compact: string
}

export interface MovieCredits {
  director: string
  cast: string
  /** The first director and the cast. */
  credits: string
}

const SEPARATORS = /[/、,，|;；]/

const twoDigits = (n: number): string => String(n).padStart(2, '0')

/** Written for thousands at once, for which a date library is too slow. */
export function parseTicketDate(value: RecordDate): TicketDate | null {
  const year = typeof value === 'string' ? value.trim() : ''
  if (/^\d{4}$/.test(year)) return { full: year, compact: year }
  const time = parseRecordTimestamp(value)
  if (time === null) return null
  const date = new Date(time)
  const full = [date.getFullYear(), date.getMonth() + 1, date.getDate()].map(twoDigits).join('.')
  return { full, compact: full.slice(2) }
}

/** The first names in a text or a list of texts; older records keep them in either way. */
export function normalizePeople(value: unknown, max: number): string[] {
  const names: string[] = []
  for (const text of Array.isArray(value) ? value : [value]) {
    if (typeof text !== 'string') continue
    for (const part of text.split(SEPARATORS)) {
      const name = part.trim()
      if (name && !names.includes(name)) names.push(name)
      if (names.length >= max) return names
    }
  }
  return names
}

/** Films and shows keep their directors where books have the publisher. */
export function resolveMovieCredits({
  info,
  publisher,
  author,
}: Pick<RecordItem, 'info' | 'publisher' | 'author'>): MovieCredits {
  const directors = normalizePeople(info?.publisher || publisher, 2)
  const cast = normalizePeople(info?.author?.length ? info.author : author, 2)
  const first = directors.slice(0, 1)
  return {
    director: directors.join(' / '),
    cast: cast.join(' / '),
    credits: [...first, ...cast.filter((name) => !first.includes(name))].join(' / '),
  }
}

/** The stars of a rating code; unlike the badge of rows it takes all below 0 as none. */
export const resolveTicketRating = (code: unknown): number | null =>
  typeof code === 'number' && code >= 0 ? resolveThumb(code) : null

export const resolveTicketTitle = ({ info, title }: Pick<RecordItem, 'info' | 'title'>): string =>
  (info?.title || title || '').trim()

/** How far a work is that was begun and has an end to measure it by. */
export function resolveTicketProgress(
  item: RecordItem,
  progressBarMode: number = 1,
): RowProgress | null {
  const progress = resolveProgress(item, progressBarMode)
  const total = Number(progress?.total)
  if (!progress || !Number.isFinite(total) || total <= 0) return null
  const step = Number(progress.step)
  return { ...progress, total, step: Number.isFinite(step) ? Math.max(0, step) : 0 }
}
