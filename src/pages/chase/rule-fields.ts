import type { ActiveChaseSource, ChaseRule, DateKey } from '@/types/chase'
import type { ChaseRecord } from '@/types/record'
import { buildCalendar } from '@/utils/chase/compute'
import { MAX_RULE_DAYS } from '@/utils/chase/days'
import { applyRule } from '@/utils/chase/rules'
import { shiftDateKey } from '@/utils/days'

export type RuleFields = Required<ChaseRule>

export const lastEnd = (from: DateKey): DateKey => shiftDateKey(from, MAX_RULE_DAYS - 1)

/** Another start pulls the end into its reach. */
export function withStart(fields: RuleFields, from: DateKey): RuleFields {
  // The middle one of the three lies within the reach.
  const [, to = from] = [from, fields.to, lastEnd(from)].sort()
  return { ...fields, from, to }
}

/** How many days and episodes the rule would add; null when it adds none. */
export function previewRule(chase: ChaseRecord, source: ActiveChaseSource, fields: RuleFields) {
  const filled = applyRule(chase, fields)
  if (!filled) return null
  const days = buildCalendar(filled, source).days.filter(
    ({ removed, source: from, date }) =>
      !removed && from === 'rule' && date >= fields.from && date <= fields.to,
  )
  return {
    days: days.length,
    episodes: days.reduce((sum, { from, to }) => sum + to - from + 1, 0),
  }
}
