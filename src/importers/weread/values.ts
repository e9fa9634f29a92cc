import { toMillis } from '@/utils/days'

export const finite = (value: unknown): number | undefined =>
  typeof value === 'number' && Number.isFinite(value) ? value : undefined

/** The earliest time in milliseconds that is not taken for seconds. */
const FIRST_MS = 1e12

/** WeRead gives times in seconds or milliseconds; 0 for none. */
export function millisOf(value: unknown): number {
  const time = Number(value) || 0
  return toMillis(time < FIRST_MS ? time * 1000 : time)
}
