import { device } from '@/platform/device'
import { scale } from '@/theme/scale'

/** Cards are designed on a grid of this width. */
const GRID = 375

/** In points, for the window in which the app began. A card keeps it, whatever the window does. */
export const shareCardWidth = device.windowWidth - Number(scale(30))

/** Design units in points; for letter spacings, which need the fraction. */
export const pxRaw = (n: number): number => (n * shareCardWidth) / GRID

export const px = (n: number): number => Math.round(pxRaw(n))

/** The width of a thin line. */
export const hairline = Math.max(1, px(0.5))
