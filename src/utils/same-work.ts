import { ORIGIN_NAMES } from '@/constants/origins'
import type { RankEntry } from '@/types/platform'
import type { UserItemExtra } from '@/types/record'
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
  /** And here the numbers that other services have for the work. */
  extra?: Pick<UserItemExtra, 'doubanId' | 'wereadId' | 'letterboxd'>
}

const catalogueOf = (origin = ''): string =>
  origin !== 'local' && ORIGIN_NAMES.has(origin) ? origin : ''

const kindOf = ({ mediaType, tickets }: WorkIdentity): MediaType | undefined =>
  mediaType ?? tickets?.mediaType

const differ = (a: unknown, b: unknown): boolean => Boolean(a && b) && a !== b

/** Whether two descriptions have one number, which catalogues give each on their own, films apart from series. */
export function isSameNumber(a: WorkIdentity, b: WorkIdentity): boolean {
  const numbered = Boolean(a.did) && String(a.did) === String(b.did ?? '')
  if (!numbered || differ(kindOf(a), kindOf(b))) return false
  const [one, other] = [catalogueOf(a.origin), catalogueOf(b.origin)]
  return one && other ? one === other : !differ(a.type, b.type)
}

/** The work under its own number, and under those of the services that have found it in the record. */
function allNumbers(work: WorkIdentity): WorkIdentity[] {
  const { extra, type } = work
  if (!extra) return [work]
  const { doubanId, wereadId, letterboxd = {} } = extra
  const mediaType = kindOf(work)
  return [
    work,
    { did: doubanId, origin: 'douban', type, mediaType },
    { did: wereadId, origin: 'wx-read', type },
    {
      did: letterboxd.tmdbId,
      origin: 'tmdb',
      type,
      mediaType: letterboxd.mediaType ?? mediaType,
    },
  ].filter(({ did }) => did)
}

export const numbersIn = (work: WorkIdentity): string[] =>
  allNumbers(work).flatMap(({ did }) => (did ? [String(did)] : []))

/** Whether two descriptions are of one work. Its title may have been typed anew, its numbers stay. */
export const isSameWork = (a: WorkIdentity, b: WorkIdentity): boolean =>
  isSameNumber(a, b) ||
  (Boolean(a.extra ?? b.extra) &&
    allNumbers(a).some((one) => allNumbers(b).some((other) => isSameNumber(one, other))))

/** Finds a work among many records by its numbers, of which the first goes first. */
export function finderAmong<T extends WorkIdentity>(
  records: readonly T[],
): (...numbers: readonly WorkIdentity[]) => T | undefined {
  const byNumber = new Map<string, T[]>()
  for (const record of records) {
    for (const { did } of allNumbers(record)) append(byNumber, String(did ?? ''), record)
  }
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
