import { device } from '@/platform/device'

const BASE = device.isPad ? 800 : 500

/** Layout units to points: a window is 500 units wide (800 on an iPad), whatever its points. */
export function scale(n: number): number {
  if (!Number.isFinite(n) || !device.windowWidth) return n
  return Math.round((n / BASE) * device.windowWidth)
}
