import { builtKey, type Translate } from '@/i18n/i18n'
import { getKeyByMode } from '@/utils/item-types'
import type { WorkStatus } from './record-dates'

/** What to do, doing and done are called for a type of works: 想读, 在看, 已听 ... */
export function getStatusLabel(type: unknown, status: WorkStatus, t: Translate): string {
  const key = getKeyByMode(type)
  return t(key === 'all' ? status : builtKey(`${key}_${status}`))
}
