import { isoText } from '@/db/columns'
import type { TimeInfoRound } from '@/types/record'
import { toMillis } from '@/utils/days'
import type { Fields } from '@/utils/json'
import { clamp } from '@/utils/numbers'
import { lastStep } from '@/utils/rounds'
import { finite, millisOf } from './values'

/** A round that the user counts in pages or chapters goes on in them. */
function countOf({ unit, total, infinity, stepInfo = [] }: TimeInfoRound) {
  const isOwn = unit ? unit !== '%' : stepInfo.length > 0
  if (!isOwn) return { total: 100, unit: '%', infinity: false }
  return { total: infinity ? 0 : (total ?? 0), unit, infinity }
}

const percentOf = (progress: Fields): number => clamp(Number(progress.progress) || 0, 0, 100)

/** In milliseconds; 0 for a book that is not read to its end. */
export const finishedAt = (progress: Fields): number =>
  percentOf(progress) === 100
    ? millisOf(finite(progress.finishTime) || finite(progress.updateTime))
    : 0

/** The current round goes forward to WeRead's percentage, never back. */
export function mergeProgressTimeInfo(
  timeInfo: readonly TimeInfoRound[],
  progress: Fields,
  lastReadUpdateTime = 0,
): TimeInfoRound[] {
  const same = [...timeInfo]
  const percent = percentOf(progress)
  const updateTime = finite(progress.updateTime) ?? 0
  const isKnown = lastReadUpdateTime > 0 && updateTime > 0 && updateTime <= lastReadUpdateTime
  const [current = {}, ...earlier] = timeInfo
  const finished = percent === 100
  const time = finishedAt(progress) || millisOf(updateTime)
  if (percent === 0 || isKnown || current.etime || !time) return same
  // An earlier reading: this one was begun after it.
  if ((finished || earlier.length > 0) && time < toMillis(current.stime)) return same

  const count = countOf(current)
  const step = count.unit === '%' ? percent : Math.round((percent * count.total) / 100)
  if (step <= lastStep(current)) return same
  const stamp = isoText(time)
  const next: TimeInfoRound = {
    ...current,
    stime: current.stime || stamp,
    etime: finished ? stamp : null,
    ...(count.unit === '%' && count),
    stepInfo: [...(current.stepInfo ?? []), { step, time: stamp }],
  }
  return [next, ...earlier]
}
