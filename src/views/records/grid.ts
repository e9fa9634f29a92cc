import { device } from '@/platform/device'

const THREE_COLUMNS = 2

/** A cover's width and height as shares of the window's width, four in a line. */
const COVER = device.isPad ? { width: 0.225, height: 0.3195 } : { width: 0.2, height: 0.284 }

/** How many covers stand in a line, and their size in points. */
export function gridOf(viewMode: number = THREE_COLUMNS, windowWidth: number) {
  const across = windowWidth * (viewMode === THREE_COLUMNS ? 1.3 : 1)
  return { columns: viewMode + 1, width: COVER.width * across, height: COVER.height * across }
}

const MARGIN = 3
const BAR_ROOM = 11
const STEP_TOP = 62
const MOST_LABEL_LINES = 3
/** Two lines of badges. */
const BADGES_ROOM = 36

interface OnCover {
  /** Of the cover. */
  height: number
  hasBar: boolean
  /** Of the name of the last step; 0 without one. */
  stepHeight: number
  /** Of one line of labels; 0 without any. */
  labelHeight: number
}

/** Shares a cover out from top to bottom, so that nothing on it covers anything else. */
export function shareCover({ height, hasBar, stepHeight, labelHeight }: OnCover) {
  const floor = height - (hasBar ? BAR_ROOM : 0)
  const above = stepHeight > 0 ? STEP_TOP + stepHeight : MARGIN + BADGES_ROOM
  const fitting = labelHeight > 0 ? Math.floor((floor - above) / labelHeight) : 0
  const lines = labelHeight > 0 ? Math.min(Math.max(fitting, 1), MOST_LABEL_LINES) : 0
  const labelsTop = floor - lines * labelHeight
  const stepTop = Math.min(STEP_TOP, labelsTop - stepHeight)
  return {
    labelsHeight: lines * labelHeight,
    labelsBottom: height - floor,
    stepTop,
    badgesHeight: (stepHeight > 0 ? stepTop : labelsTop) - MARGIN,
  }
}
