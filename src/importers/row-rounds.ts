import { isoText } from '@/db/columns'
import { readRounds } from '@/db/entries'
import type { Row } from '@/db/schema'
import type { DateKey } from '@/types/chase'
import type { TimeInfoRound } from '@/types/record'
import { daysBetween, formatDateKey, toMillis } from '@/utils/days'
import { getRecordTimeInfo, isBareDay, passTime } from '@/utils/rounds'

/** Older records have dates without a round: what is merged into their rounds must not lose them. */
export function roundsOf({
  time_info,
  stime,
  etime,
}: Pick<Row<'user_items'>, 'time_info' | 'stime' | 'etime'>): TimeInfoRound[] {
  const timeInfo = readRounds(time_info)
  if (!stime && !etime) return timeInfo
  return getRecordTimeInfo({ timeInfo, stime: isoText(stime), etime: isoText(etime) })
}

/** Two services, or the user and a service, may date one reading or viewing so far apart. */
export const APART_MS = 31 * 24 * 60 * 60_000

/** When each round ended; 0 for one that has not. */
export const endsOf = (rounds: readonly TimeInfoRound[]): number[] =>
  rounds.map((round, i) => (i === 0 ? toMillis(round.etime) : passTime(round)))

/**
 * The rounds without that of a tick: members tick films long after they have seen them, and such a day
 * stands for a viewing only until an earlier one is known.
 */
export function withoutTick(
  rounds: readonly TimeInfoRound[],
  ticked: DateKey,
  seen: DateKey,
): TimeInfoRound[] {
  if (seen >= ticked) return [...rounds]
  // It is stored as noon of the time zone of the import. A viewing on the next day stays.
  const apart = rounds.map((round) =>
    isBareDay(round)
      ? Math.abs(daysBetween(ticked, formatDateKey(passTime(round))))
      : Number.POSITIVE_INFINITY,
  )
  const nearest = Math.min(...apart)
  const place = nearest <= 1 ? apart.indexOf(nearest) : -1
  return rounds.filter((_, i) => i !== place)
}
