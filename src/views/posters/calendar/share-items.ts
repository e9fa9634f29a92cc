import type { Database } from '@/db/database'
import type { UserItem } from '@/types/record'
import { toMillis } from '@/utils/days'
import { compare } from '@/utils/lists'
import { getRecordTimeInfo, passNumber } from '@/utils/rounds'
import { happensBetween } from '@/views/calendar/year-data'
import { resolveShareChannels, type ShareChannel } from './channels'
import { wholeDays } from './periods'

/** A work in one of its rounds: the dates are those of the round, the only one in `timeInfo`. */
interface RoundEntry extends UserItem {
  /** When it was last worked on in the period, in milliseconds. */
  shareTimestamp: number
  /** Counted from the oldest. */
  shareRoundNumber: number
  shareRoundCount: number
}

export interface CalendarShareRecord extends RoundEntry {
  shareChannels: ShareChannel[]
}

/** What the cards of a week or a month show. */
export interface CalendarShareItem {
  /** The first and the last day, "YYYY-MM-DD". */
  startDate: string
  endDate: string
  titleText: string
  periodText: string
  channelText: string
  labelText: string
  records: readonly CalendarShareRecord[]
}

function roundEntries(item: UserItem, from: number, to: number): RoundEntry[] {
  const rounds = getRecordTimeInfo(item)
  return rounds.flatMap((round, index) => {
    const { stime, etime, stepInfo = [] } = round
    const times = [stime, etime, ...stepInfo.map(({ time }) => time)].map(toMillis)
    const inPeriod = times.filter((time) => time !== 0 && time >= from && time <= to)
    if (inPeriod.length === 0) return []
    return {
      ...item,
      stime: stime ?? '',
      etime: etime ?? '',
      timeInfo: [{ ...round }],
      shareTimestamp: Math.max(...inPeriod),
      shareRoundNumber: passNumber({ timeInfo: rounds, shua: index }),
      shareRoundCount: rounds.length,
    }
  })
}

/** The rounds that began, ended or went on from the first day to the last, newest first. */
export function getCalendarWeekShareItems(
  records: readonly UserItem[],
  firstDay: Date,
  lastDay: Date,
): RoundEntry[] {
  const { start, end } = wholeDays(firstDay, lastDay)
  return records
    .flatMap((item) => roundEntries(item, start.getTime(), end.getTime()))
    .sort((a, b) => compare(b.shareTimestamp, a.shareTimestamp))
}

/** The same from the record of a user, for a month at most. */
export async function fetchCalendarWeekShareItems(
  database: Database,
  owner: string,
  firstDay: Date,
  lastDay: Date,
): Promise<CalendarShareRecord[]> {
  const { start, end } = wholeDays(firstDay, lastDay)
  const records = await database
    .get('user_items')
    .query((query) => happensBetween(start, end)(query.where('owner', '=', owner)))
    .fetch()
  const items = records.map((record) => record.toPureData())
  return resolveShareChannels(database, getCalendarWeekShareItems(items, start, end))
}
