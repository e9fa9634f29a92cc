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

const FLING = 750

/** Whether a sheet that the finger lets go closes; else it springs back. Speed in points a second. */
export function closesWhenReleased(distance: number, speed: number, height: number): boolean {
  'worklet'
  return distance >= height / 3 || speed >= FLING
}
