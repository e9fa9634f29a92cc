import type { UserItemExtra } from '@/types/record'

/** A number, or nothing when the value is empty or none. */
function numberOf(value: unknown): number | undefined {
  if (typeof value !== 'number' && (typeof value !== 'string' || !value.trim())) return undefined
  const number = Number(value)
  return Number.isFinite(number) ? number : undefined
}

/** What is kept of a work beside the columns, in one form whatever source it came from. */
export function normalizeUserItemExtra(given: Record<string, unknown>): UserItemExtra {
  const { extra: nested, ...outer } = given
  const merged = { ...(typeof nested === 'object' ? nested : undefined), ...outer }
  const { page, pages, duration, episodes, deepLink: _, ...others } = merged as UserItemExtra
  const numbers = {
    page: numberOf(page) ?? numberOf(pages),
    duration: numberOf(duration),
    episodes: numberOf(episodes),
  }
  const present = Object.entries(numbers).filter(([, number]) => number !== undefined)
  return { ...others, ...Object.fromEntries(present) }
}
