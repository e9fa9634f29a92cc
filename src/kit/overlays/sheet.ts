/** Measures that all sheets share. */
export const SHEET_MAX_WIDTH = 600
export const SHEET_MAX_HEIGHT = '95%'
/** Free room under a sheet's content, above what the system keeps for itself. */
export const SHEET_BOTTOM_SPACING = 18

export const SHEET_RADIUS = 22

export const sheetFrame = {
  width: '100%',
  borderTopLeftRadius: SHEET_RADIUS,
  borderTopRightRadius: SHEET_RADIUS,
} as const

const BOX_SHARE = 0.65
/** What a centred dialog needs for a few lines and its buttons, and the room around it. */
const BOX_NEED = 420
const BOX_MARGIN = 16

/** How high a centred dialog may be; in a low window it takes nearly all of it. */
export const boxMaxHeight = (windowHeight: number): number =>
  Math.min(Math.max(windowHeight * BOX_SHARE, BOX_NEED), windowHeight - 2 * BOX_MARGIN)

const FLING = 750

/** Whether a sheet that the finger lets go closes; else it springs back. Speed in points a second. */
export function closesWhenReleased(distance: number, speed: number, height: number): boolean {
  'worklet'
  return distance >= height / 3 || speed >= FLING
}
