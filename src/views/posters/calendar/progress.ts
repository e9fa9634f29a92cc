import type { StepInfoEntry, UserItem } from '@/types/record'
import { toMillis } from '@/utils/days'

export interface ShareProgress {
  /** Such as "12 / 300页", without a total "12页". */
  text: string
  /** Whole, up to 100; null without a total. */
  percentage: number | null
}

/** A step without a time counts as later than the one before it. */
function latestOf(steps: readonly StepInfoEntry[]): StepInfoEntry | undefined {
  let latest = steps[0]
  for (const step of steps.slice(1)) {
    const [before, time] = [toMillis(latest?.time), toMillis(step.time)]
    if (!before || !time || time >= before) latest = step
  }
  return latest
}

/** How far the round of an entry has come; null before its first step. */
export function getCalendarWeekProgress({
  timeInfo: [round = {}],
}: Pick<UserItem, 'timeInfo'>): ShareProgress | null {
  const step = latestOf(round.stepInfo ?? [])?.step
  if (!step) return null
  const { unit = '' } = round
  // A round that became endless keeps its last total.
  const total = round.infinity ? 0 : (round.total ?? 0)
  if (total <= 0) return { text: `${step}${unit}`, percentage: null }
  const percentage = Math.min(Math.round((step / total) * 100), 100)
  return { text: `${step} / ${total}${unit}`, percentage }
}
