import { COMMON } from '@/constants/common'
import type { LabelRef, UserItem } from '@/types/record'
import { isChaseActive } from '@/utils/chase/tracking'
import { passNumber, passText } from '@/utils/rounds'
import { formatAuthor } from '@/utils/text'

/** What the views show of a record. */
export type RecordItem = Pick<
  UserItem,
  | 'id'
  | 'type'
  | 'status'
  | 'title'
  | 'author'
  | 'publisher'
  | 'thumb'
  | 'image'
  | 'customImage'
  | 'channel'
  | 'labelInfo'
  | 'timeInfo'
  | 'shua'
  | 'stime'
  | 'etime'
  | 'origin'
  | 'owner'
  | 'did'
  | 'tickets'
  | 'extra'
> & { info?: WorkWords }

/** The work in its own words, which go before the record's. */
type WorkWords = Partial<Pick<UserItem, 'title' | 'author' | 'publisher' | 'thumb'>>

export interface RecordSection {
  title: string
  data: RecordItem[]
}

/** Title, rating and makers as rows show them. */
export function describeItem(item: RecordItem) {
  const { title, thumb, publisher, author } = item.info?.title ? item.info : item
  // A film's publisher holds its directors.
  const makers = item.type === COMMON.MOVIE && publisher ? [publisher] : author
  return { title, thumb, byline: formatAuthor(makers) }
}

/** Which reading of the work an entry stands for, such as "二刷"; empty for a work read once. */
export const passOfItem = (item: RecordItem): string =>
  item.timeInfo.length > 1 ? passText(passNumber(item)) : ''

/** Whether the entry tells how far a series is out; those of earlier passes do not. */
export const showsChase = (item: RecordItem): boolean => !item.shua && isChaseActive(item)

/** Each label once, in the order of the record. */
export const labelsOf = ({ labelInfo }: RecordItem): LabelRef[] =>
  labelInfo.filter(({ id }, i) => labelInfo.findIndex((label) => label.id === id) === i)
