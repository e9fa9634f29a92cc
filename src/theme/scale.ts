import { COMMON } from '@/constants/common'

const BASE = COMMON.isPad ? 800 : 500

/** Layout units to points: a window is 500 units wide (800 on an iPad), whatever its points. */
export function scale<T>(n: T): T | number {
  if (typeof n !== 'number' || !Number.isFinite(n) || !COMMON.WIDTH) return n
  return Math.round((n / BASE) * COMMON.WIDTH)
}
