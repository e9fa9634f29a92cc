import { mergeEntries, mergeMembers } from '@/db/sync/merge-entries'
import type { StepNote, TimeInfoRound } from '@/types/record'
import { editPoint, findPoint, type RoundPoint } from '@/utils/rounds'
import { movesBothDates } from './point-dates'

/** What the form shows of a point, besides its time. */
interface PointDetails extends Required<StepNote> {
  stepSkip: number[]
  /** -1 without a rating. */
  stepThumb: number
}

export function detailsOf(
  round: TimeInfoRound | undefined,
  { type, stepIndex = 0 }: RoundPoint,
): PointDetails {
  const step = type === 'step' ? round?.stepInfo?.[stepIndex] : undefined
  const note = { step, stime: round?.stime_step, etime: round?.etime_step }[type]
  return {
    stepTitle: note?.stepTitle ?? '',
    stepImages: note?.stepImages ?? [],
    stepSkip: step?.stepSkip ?? [],
    stepThumb: step?.stepThumb ?? -1,
  }
}

/** The rounds with what was changed in the form; what has come to the point since then stays. */
export function savePoint(
  rounds: TimeInfoRound[],
  point: RoundPoint & { time: string },
  opened: PointDetails,
  chosen: PointDetails & { time: string },
): TimeInfoRound[] {
  const place = findPoint(rounds, point)
  if (!place) throw new Error('the point is gone')
  const { time, ...details } = chosen
  const stored = detailsOf(rounds[place.index], place)
  const moved = rounds.map((round, index) =>
    index === place.index && movesBothDates(round, place, time)
      ? { ...round, stime: time, etime: time }
      : round,
  )
  return editPoint(moved, place, {
    ...mergeMembers(opened, details, stored),
    stepImages: mergeEntries(String, opened.stepImages, details.stepImages, stored.stepImages),
    stepSkip: mergeEntries(String, opened.stepSkip, details.stepSkip, stored.stepSkip),
    time,
  })
}
