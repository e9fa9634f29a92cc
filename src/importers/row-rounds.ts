import { isoText } from '@/db/columns'
import { readRounds } from '@/db/entries'
import type { Row } from '@/db/schema'
import type { TimeInfoRound } from '@/types/record'
import { getRecordTimeInfo } from '@/utils/rounds'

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
