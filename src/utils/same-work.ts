import { ORIGIN_NAMES } from '@/constants/origins'
import type { RankEntry } from '@/types/platform'
import type { MediaType } from '@/types/search'
import { append } from './lists'

/** What tells a work from all others: its number, who gave it, and what it is. */
export interface WorkIdentity {
  did?: string | number
  /** The catalogue's code. Works typed in by hand have "local", their owner's id or nothing. */
  origin?: string
  /** Missing or 0 for a work of no known type. */
  type?: number
  mediaType?: MediaType
  /** Records hold the media type here. */
  tickets?: { mediaType?: MediaType }
}

const catalogueOf = (origin = ''): string =>
  origin !== 'local' && ORIGIN_NAMES.has(origin) ? origin : ''

const kindOf = ({ mediaType, tickets }: WorkIdentity): MediaType | undefined =>
  mediaType ?? tickets?.mediaType

const differ = (a: unknown, b: unknown): boolean => Boolean(a && b) && a !== b

/**
 * Whether two descriptions are of one work. Its title may have been typed anew, its number stays; but
 * catalogues number their works each on their own, and films apart from series.
 */
export function isSameWork(a: WorkIdentity, b: WorkIdentity): boolean {
  const numbered = Boolean(a.did) && String(a.did) === String(b.did ?? '')
  if (!numbered || differ(kindOf(a), kindOf(b))) return false
  const [one, other] = [catalogueOf(a.origin), catalogueOf(b.origin)]
  return one && other ? one === other : !differ(a.type, b.type)
}

/** Finds a work among many records by its numbers, of which the first goes first. */
export function finderAmong<T extends WorkIdentity>(
  records: readonly T[],
): (...numbers: readonly WorkIdentity[]) => T | undefined {
  const byNumber = new Map<string, T[]>()
  for (const record of records) append(byNumber, String(record.did ?? ''), record)
  return (...numbers) => {
    for (const work of numbers) {
      const found = byNumber.get(String(work.did ?? ''))?.find((record) => isSameWork(record, work))
      if (found) return found
    }
    return undefined
  }
}

/** A ranking names a work by its number at each catalogue that has it. */
export const numbersOf = ({
  originList,
  type,
  mediaType,
}: Pick<RankEntry, 'originList' | 'type' | 'mediaType'>): WorkIdentity[] =>
  originList.map(({ id, origin }) => ({ did: id, origin, type, mediaType }))
