import type { WidgetConfig, WidgetData } from '@/state/statistics'
import { type ColorTriple, themeDefault, typeColorOf } from '@/theme/type-colors'
import { dayOfYear } from '@/utils/days'
import { type Fill, groupShapes } from './fills'
import { getMonthDays } from './months'
import { roundedBox } from './rounded-box'
import type { WidgetBackgroundLook } from './widget-look'

// A year in dots: a row for each month, a dot for each day.
const COLUMNS = 31
const ROWS = 12

const GAP_SHARE = 0.58
const WIDTH_IN_DOTS = COLUMNS * (1 + GAP_SHARE) - GAP_SHARE / 2

/** On each side of the dots, in layout units. */
export const WIDGET_INNER_HORIZONTAL_PADDING = 12

export interface DotMetrics {
  dotDiameter: number
  dotGap: number
  svgWidth: number
  svgHeight: number
}

export function dotMetricsOf(dotDiameter: number, dotGap: number): DotMetrics {
  const step = dotDiameter + dotGap
  return {
    dotDiameter,
    dotGap,
    svgWidth: COLUMNS * step - dotGap / 2,
    svgHeight: ROWS * step - dotGap / 2,
  }
}

const hundredths = (length: number): number => Math.floor(length * 100) / 100

/** The dots that fill a width, neither too small to be seen nor too large for a phone. */
export function calculateDotMetrics(availableWidth: number, horizontalPadding: number): DotMetrics {
  const usable = availableWidth - horizontalPadding
  const diameter = usable > 0 ? usable / WIDTH_IN_DOTS : 5.8
  const dotDiameter = hundredths(Math.min(9.5, Math.max(3.5, diameter)))
  return dotMetricsOf(dotDiameter, hundredths(dotDiameter * GAP_SHARE))
}

/** A square with round corners; a circle is one with nothing else. */
export interface Dot {
  key: string
  x: number
  y: number
  size: number
  radius: number
  /** Several make a gradient from the upper left to the lower right corner. */
  colors: string[]
}

/** Days without anything, as they can be told from what lies behind them. */
const EMPTY_DAYS = {
  dark: { passed: 'rgb(102, 102, 102)', toCome: 'rgb(255, 255, 255)' },
  light: { passed: 'rgb(102, 102, 102)', toCome: 'rgba(0, 0, 0, 0.12)' },
  picture: { passed: 'rgba(255, 255, 255, 0.3)', toCome: 'rgb(255, 255, 255)' },
}

/** The days of a year, coloured by the types of the works finished on them. */
export function getDotList({
  year,
  score,
  shape = 'Circle',
  colors,
  background,
  dotDiameter,
  dotGap,
  today = new Date(),
}: Pick<DotMetrics, 'dotDiameter' | 'dotGap'> & {
  year: number
  score: WidgetData['score']
  shape?: NonNullable<WidgetConfig['shape']>['data']
  colors: readonly ColorTriple[]
  /** A dark one without it. */
  background?: Pick<WidgetBackgroundLook, 'isLightBg' | 'widgetBgImage'>
  today?: Date
}): Dot[] {
  const codes = score?.[year] ?? []
  const passed = year === today.getFullYear() ? dayOfYear(today) : Number.POSITIVE_INFINITY
  const typeColors = themeDefault.default.data.map((_, type) => typeColorOf(type, colors))
  const plain = background?.isLightBg ? 'light' : 'dark'
  const empty = EMPTY_DAYS[background?.widgetBgImage ? 'picture' : plain]
  const corner = dotDiameter < 5 ? 1 : 2
  const radius = shape === 'Rect' ? corner : dotDiameter / 2
  const step = dotDiameter + dotGap

  let day = 0
  return getMonthDays(year).flatMap((length, month) => {
    // Shorter months stand in the middle.
    const shift = ((COLUMNS - length) / 2) * step
    return Array.from({ length }, (_, column): Dot => {
      const code = codes[day] ?? 0
      const active = typeColors.filter((_, type) => Math.floor(code / 10 ** type) % 10 > 0)
      const dot = {
        key: `${year}_${day}`,
        x: column * step + shift,
        y: month * step,
        size: dotDiameter,
        radius,
        colors: active.length > 0 ? active : [day < passed ? empty.passed : empty.toCome],
      }
      day += 1
      return dot
    })
  })
}

export const groupDots = (dots: readonly Dot[]): Fill[] =>
  groupShapes(
    dots.map(({ x, y, size, radius, colors }) => ({
      colors,
      path: roundedBox(x, y, size, size, radius),
    })),
  )
