import { COMMON } from '@/constants/common'
import type { DoubanCategory, DoubanStatus } from '@/search/sites/douban-mobile'
import type { ItemType } from '@/types/item'
import type { TimeInfoRound } from '@/types/record'
import { formatDateKey, toMillis } from '@/utils/days'
import { entriesOf, type Fields, fieldsOf, listOf } from '@/utils/json'
import { passTime } from '@/utils/rounds'
import { textOf } from '@/utils/text'
import { movieDateChoice } from '@/works/film-dates'
import { APART_MS, endsOf } from '../row-rounds'
import type { DescribedWork } from '../same-described'

export const DOUBAN_ORIGIN = 'douban'

const CATEGORY_TYPE: Record<DoubanCategory, ItemType> = {
  book: COMMON.BOOK,
  movie: COMMON.MOVIE,
  music: COMMON.SOUND,
  drama: COMMON.SHOW,
  game: COMMON.ENTERTAINMENT,
}
export const CATEGORIES = Object.keys(CATEGORY_TYPE) as DoubanCategory[]

/** In the order in which a work goes through them. */
export const STATUSES: readonly DoubanStatus[] = ['mark', 'doing', 'done']

/** A work as its page describes it, and what the user has marked it with. */
export interface DoubanEntry {
  did: string
  type: ItemType
  image: string
  /** -1 without a rating. */
  thumb: number
  status: string
  /** An ISO text; empty when it is not known. */
  markTime: string
  comment: string
  info: {
    title: string
    subtitle: string
    author: string[]
    publisher: string
    pubdate: string
    pages?: string
    regionalDates?: string
  }
}

const HAS_ZONE = /(?:Z|\+\d{2}:?\d{2}|-\d{2}:\d{2})$/

/** Times without a zone are those of China. */
function doubanTimeToISO(text: string): string {
  const time = text.trim().replace(' ', 'T')
  if (!time) return ''
  const date = new Date(HAS_ZONE.test(time) ? time : `${time}+08:00`)
  return Number.isNaN(date.getTime()) ? '' : date.toISOString()
}

const firstOf = (value: unknown): string => textOf(listOf(value)[0])
const namesOf = (value: unknown): string[] => entriesOf(value).map(({ name }) => textOf(name))

function doubanRatingToThumb(rating: unknown): number {
  const { value, max } = fieldsOf(rating)
  const stars = Number(value)
  if (!Number.isFinite(stars) || stars <= 0) return -1
  const most = Number(max ?? 5)
  if (most === 10) return Math.round(stars * 5)
  return Number.isFinite(most) && most !== 5 ? -1 : Math.round(stars * 10)
}

type Described = Pick<DoubanEntry, 'image'> & {
  info: Partial<DoubanEntry['info']>
}

function describe(category: DoubanCategory, subject: Fields): Described {
  const pic = fieldsOf(subject.pic)
  const cover = textOf(pic.large) || textOf(pic.normal)
  const image = textOf(subject.cover_url) || cover
  switch (category) {
    case 'book':
      return {
        // The host comes from the settings: see `DOUBAN_IMAGE_BASE`.
        image: cover.slice(cover.lastIndexOf('/') + 1),
        info: {
          author: listOf(subject.author).map(textOf),
          publisher: firstOf(subject.press),
          pubdate: firstOf(subject.pubdate),
          pages: firstOf(subject.pages),
        },
      }
    case 'movie': {
      const regionalDates = listOf(subject.pubdate).map(textOf).join(' / ')
      return {
        image: cover,
        info: {
          author: namesOf(subject.actors),
          publisher: namesOf(subject.directors).join('/'),
          pubdate: movieDateChoice(subject.year, regionalDates) || textOf(subject.year),
          ...(regionalDates && { regionalDates }),
        },
      }
    }
    case 'music':
      return { image, info: { author: namesOf(subject.singer), pubdate: firstOf(subject.pubdate) } }
    case 'drama':
      return {
        image,
        info: {
          author: listOf(subject.directors).map(textOf),
          publisher: listOf(subject.writers).map(textOf).join('/'),
        },
      }
    case 'game':
      return { image, info: { pubdate: textOf(subject.release_date) } }
  }
}

/** Null for a mark whose work is not there any more. */
export function mapInterestToEntry(given: unknown, category: DoubanCategory): DoubanEntry | null {
  const interest = fieldsOf(given)
  const subject = fieldsOf(interest.subject)
  const did = textOf(subject.id)
  if (!did) return null
  const { image, info } = describe(category, subject)
  return {
    did,
    type: CATEGORY_TYPE[category],
    image,
    thumb: doubanRatingToThumb(interest.rating),
    status: textOf(interest.status) || 'mark',
    markTime: doubanTimeToISO(textOf(interest.create_time)),
    comment: textOf(interest.comment).trim(),
    info: {
      title: textOf(subject.title),
      subtitle: '',
      author: [],
      publisher: '',
      pubdate: '',
      ...info,
    },
  }
}

const RANKS: readonly string[] = STATUSES
/** An unknown one counts as the first. */
const rankOf = (status: string): number => Math.max(0, RANKS.indexOf(status))

/** One for each work: the furthest that it has come. */
export function furthestEntries(entries: readonly DoubanEntry[]): DoubanEntry[] {
  const byWork = new Map<string, DoubanEntry>()
  for (const entry of entries) {
    const known = byWork.get(entry.did)
    if (!known || rankOf(entry.status) > rankOf(known.status)) byWork.set(entry.did, entry)
  }
  return [...byWork.values()]
}

/** What the mark says of its work beside those of other services. */
export const describeEntry = ({ type, info, status, markTime }: DoubanEntry): DescribedWork => ({
  type,
  ...info,
  finished: status === 'done' ? toMillis(markTime) : 0,
})

/** Whoever has begun the work anew since then has not finished it with that mark. */
function isOfEarlierRound([current, ...others]: readonly TimeInfoRound[], mark: string): boolean {
  const began = toMillis(current?.stime)
  const time = toMillis(mark)
  if (began && formatDateKey(time) < formatDateKey(began)) return true
  return others.some((round) => passTime(round) >= time)
}

/** The current round goes forward to what the mark says; times that are there stay. */
export function mergeDoubanTimeInfo(
  timeInfo: readonly TimeInfoRound[],
  status: string,
  markTime: string,
): TimeInfoRound[] {
  const [current, ...others] = timeInfo
  const present = current?.etime ? 2 : current?.stime ? 1 : 0
  const rank = rankOf(status)
  if (!markTime || rank <= present || isOfEarlierRound(timeInfo, markTime)) return [...timeInfo]
  const etime = current?.etime || (rank === 2 ? markTime : '')
  return [{ ...current, stime: current?.stime || markTime, etime }, ...others]
}

/**
 * The same for the rounds of a work that another service has brought. Of what was finished by the day of the
 * mark it may know nothing: then there was a round of its own.
 */
export function joinDoubanTimeInfo(
  timeInfo: readonly TimeInfoRound[],
  status: string,
  markTime: string,
): TimeInfoRound[] {
  const merged = mergeDoubanTimeInfo(timeInfo, status, markTime)
  const time = toMillis(markTime)
  const isKnown = endsOf(merged).some((end) => end > 0 && end <= time + APART_MS)
  if (status !== 'done' || !time || isKnown) return merged
  return [...merged, { stime: markTime, etime: markTime }]
}
