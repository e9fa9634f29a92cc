import type { Translate } from '@/i18n/i18n'
import { getRecordWords, getStepSkipText, getStepText } from '@/i18n/phrases'
import type { TimeInfoRound, UserItem } from '@/types/record'
import { DateFormatter } from '@/utils/dates'
import { toMillis } from '@/utils/days'
import { getImageUrl } from '@/utils/images'
import { formatAuthor, textOf } from '@/utils/text'
import { resolveThumb } from '@/utils/thumb'

/** What a poster reads of a record. */
export type SharedUserItem = Pick<
  UserItem,
  | 'title'
  | 'type'
  | 'image'
  | 'customImage'
  | 'author'
  | 'publisher'
  | 'pubdate'
  | 'thumb'
  | 'labelInfo'
  | 'timeInfo'
  | 'stime'
  | 'etime'
  | 'createdAt'
>

/** A start, a step or a finish, with the sentence that tells of it. */
export interface UserItemProgressRecord {
  time: string
  text: string
}

/** A record in the words of a poster, before a template chooses among them. */
export interface UserItemShareElements {
  cover: string
  title: string
  creator: string
  meta: string
  /** Stars, or null without a rating. */
  rating: number | null
  nickname?: string
  /** When it came into the record, "YYYY.MM.DD". */
  dateText: string
  labels: string[]
  /** The current round first, as in the record. */
  timeline: TimeInfoRound[]
  /** Of the current round, oldest first. */
  progressRecords: UserItemProgressRecord[]
}

function progressRecordsOf(
  { type, timeInfo }: SharedUserItem,
  translate: Translate,
): UserItemProgressRecord[] {
  const round = timeInfo[0]
  if (!round) return []
  const words = getRecordWords(translate)(type)
  const steps = (round.stepInfo ?? []).map(({ time, stepSkip, stepThumb }, index) => {
    const stars = resolveThumb(stepThumb)
    const rating = stars ? ` ★${stars}` : ''
    return { time, text: getStepText(words, round, index) + getStepSkipText(stepSkip) + rating }
  })
  return [
    { time: round.stime ?? '', text: words.start },
    ...steps,
    { time: round.etime ?? '', text: words.complete },
  ]
    .filter(({ time }) => toMillis(time) !== 0)
    .sort((a, b) => toMillis(a.time) - toMillis(b.time))
}

export function buildUserItemShareElements(
  item: SharedUserItem,
  nickname: string,
  translate: Translate,
): UserItemShareElements {
  const { author, publisher, timeInfo, stime, etime, createdAt } = item
  const maker = formatAuthor(publisher)
  const creator = formatAuthor(author) || maker
  const facts = [maker === creator ? '' : maker, textOf(item.pubdate).trim()]
  const own = stime || etime ? [{ stime, etime }] : []
  return {
    cover: getImageUrl(item),
    title: item.title,
    creator,
    meta: facts.filter(Boolean).join(' / '),
    rating: resolveThumb(item.thumb),
    nickname,
    dateText: toMillis(createdAt) ? DateFormatter(createdAt, 'YYYY.MM.DD') : '',
    labels: item.labelInfo.map(({ content }) => content),
    timeline: timeInfo.length > 0 ? timeInfo : own,
    progressRecords: progressRecordsOf(item, translate),
  }
}
