import { COMMON } from '@/constants/common'

const BASE = COMMON.isPad ? 800 : 500

/** Layout units to points: a window is 500 units wide (800 on an iPad), whatever its points. */
export function scale<T>(n: T): T | number {
  if (typeof n !== 'number' || !Number.isFinite(n) || !COMMON.WIDTH) return n
  return Math.round((n / BASE) * COMMON.WIDTH)
}

/** The layout units that make exactly n points, for what a finger must hit and other fixed sizes. */
export const points = (n: number): number => (COMMON.WIDTH ? (n * BASE) / COMMON.WIDTH : n)

const SCALED_KEYS = new Set([
  'left',
  'top',
  'right',
  'bottom',
  'width',
  'height',
  'minHeight',
  'maxHeight',
  'minWidth',
  'maxWidth',
  'marginBottom',
  'marginTop',
  'marginLeft',
  'marginRight',
  'marginVertical',
  'marginHorizontal',
  'paddingBottom',
  'paddingTop',
  'paddingLeft',
  'paddingRight',
  'paddingVertical',
  'paddingHorizontal',
  'borderWidth',
  'borderRadius',
])

/** Scales the 24 layout keys of one style; everything else (font sizes, gaps, shorthands) stays. */
export function scaleStyle<T extends object>(style: T): T {
  return Object.fromEntries(
    Object.entries(style).map(([key, value]) => [key, SCALED_KEYS.has(key) ? scale(value) : value]),
  ) as T
}
