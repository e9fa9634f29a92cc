import type { TextStyle } from 'react-native'
import { device } from '@/platform/device'
import type { Fonts } from '@/theme/fonts'
import { scale } from '@/theme/scale'
import { clamp } from '@/utils/numbers'

/** Lengths of the tab's header, in layout units; the timeline in the tab has the same one. */
export const CALENDAR_HEADER_HEIGHT = 54
const CALENDAR_HEADER_MIN_TOP_SPACE = 2
export const CALENDAR_HEADER_PADDING_LEFT = 22
export const CALENDAR_HEADER_PADDING_BOTTOM = 8
export const CALENDAR_HEADER_RIGHT_WIDTH = 50
export const CALENDAR_HEADER_EMBEDDED_PADDING_RIGHT = 58
const CALENDAR_HEADER_TITLE_SCALE = 1.35

export const WEEK_ROW_CONTENT_HEIGHT = 69
export const WEEK_ROW_PADDING_VERTICAL = 8
/** In points. */
export const WEEK_ROW_BORDER_BOTTOM_WIDTH = 0.5
const WEEKS_BELOW_TODAY = 2

const BELOW_WEEK_LIST = 44
/** Shown above today while nobody knows how high the list is. */
const WEEKS_ABOVE_TODAY = 5

const titleSize = (size = 0): number => size * CALENDAR_HEADER_TITLE_SCALE

export const getCalendarHeaderTitleStyle = ({ h1, faceBold }: Fonts, color: string): TextStyle => ({
  ...h1,
  ...faceBold,
  color,
  fontSize: titleSize(h1.fontSize),
  lineHeight: titleSize(h1.lineHeight),
})

export const getCalendarHeaderHeight = (
  { h1 }: Fonts,
  scaled: (length: number) => number = scale,
): number =>
  Math.max(
    CALENDAR_HEADER_HEIGHT,
    Math.ceil(
      titleSize(h1.lineHeight) +
        scaled(CALENDAR_HEADER_PADDING_BOTTOM) +
        CALENDAR_HEADER_MIN_TOP_SPACE,
    ),
  )

export const getWeekRowHeight = (): number =>
  scale(WEEK_ROW_CONTENT_HEIGHT) +
  2 * scale(WEEK_ROW_PADDING_VERTICAL) +
  WEEK_ROW_BORDER_BOTTOM_WIDTH

/** How high the week list will be, before it is laid out. */
export function getEstimatedWeekListHeight(windowHeight: number = device.windowHeight): number {
  if (!Number.isFinite(windowHeight)) return 0
  return Math.max(0, windowHeight - CALENDAR_HEADER_HEIGHT - BELOW_WEEK_LIST)
}

interface WeekListPlace {
  weeksCount: number
  /** -1 without today. */
  todayWeekIndex: number
  rowHeight: number
  listHeight: number
  /** Clear space after the last week. */
  bottomInset?: number
}

/** Where the list is scrolled to so that today's week and the next two stand at its lower end. */
export function getTodayTargetOffset({
  weeksCount,
  todayWeekIndex,
  rowHeight,
  listHeight,
  bottomInset = 0,
}: WeekListPlace): number {
  if (weeksCount <= 0 || todayWeekIndex < 0 || rowHeight <= 0) return 0
  const height = Math.max(0, listHeight)
  const inset = Math.max(0, bottomInset)
  const lastShown = Math.min(weeksCount - 1, todayWeekIndex + WEEKS_BELOW_TODAY)
  const bottom = (lastShown + 1) * rowHeight
  const end = Math.max(0, weeksCount * rowHeight + inset - height)
  return clamp(bottom - Math.max(0, height - inset), 0, end)
}

/** The week at which the list opens. */
export function getInitialWeekIndex({
  isCurrentYear,
  ...place
}: WeekListPlace & { isCurrentYear: boolean }): number {
  const { weeksCount, todayWeekIndex, rowHeight, listHeight } = place
  if (!isCurrentYear || todayWeekIndex < 0 || weeksCount <= 0 || rowHeight <= 0) return 0
  const isMeasured = Number.isFinite(listHeight) && listHeight > 0
  const index = isMeasured
    ? Math.floor(getTodayTargetOffset(place) / rowHeight)
    : todayWeekIndex - WEEKS_ABOVE_TODAY
  return clamp(index, 0, weeksCount - 1)
}
