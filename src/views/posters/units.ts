import type { ImageStyle, TextStyle, ViewStyle } from 'react-native'
import { device } from '@/platform/device'
import { scale } from '@/theme/scale'

/** Cards are designed on a grid of this width. */
const GRID = 375

/** In points, for the window in which the app began. A card keeps it, whatever the window does. */
export const shareCardWidth = device.windowWidth - scale(30)

const exact = (n: number): number => (n * shareCardWidth) / GRID

/** Design units in whole points. The thinnest line is still drawn. */
export const px = (n: number): number => Math.round(exact(n)) || Math.sign(n)

const unchanged = (n: number): number => n

/** Sizes that are designed with a fraction keep it. */
const letterSize = (n: number): number => (Number.isInteger(n) ? px(n) : exact(n))

type Property = keyof ViewStyle | keyof TextStyle | keyof ImageStyle | 'scale' | 'scaleX' | 'scaleY'

/** What becomes of a style's number, by the name of its property. All others are lengths, for `px`. */
const RULES: ReadonlyMap<string, (n: number) => number> = new Map<Property, typeof px>([
  ['aspectRatio', unchanged],
  ['flex', unchanged],
  ['flexGrow', unchanged],
  ['flexShrink', unchanged],
  ['fontWeight', unchanged],
  ['opacity', unchanged],
  ['scale', unchanged],
  ['scaleX', unchanged],
  ['scaleY', unchanged],
  ['shadowOpacity', unchanged],
  ['zIndex', unchanged],
  ['fontSize', letterSize],
  ['lineHeight', letterSize],
  ['letterSpacing', exact],
])

/** A style sheet in design units, or the value of one property, in points. */
export function inPoints<T>(design: T, property?: string): T
export function inPoints(design: unknown, property = ''): unknown {
  if (typeof design === 'number') return (RULES.get(property) ?? px)(design)
  if (Array.isArray(design)) return design.map((part) => inPoints(part, property))
  if (typeof design !== 'object' || design === null) return design
  return Object.fromEntries(
    Object.entries(design).map(([name, value]) => [name, inPoints(value, name)]),
  )
}
