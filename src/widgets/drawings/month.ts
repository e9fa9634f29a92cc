/*
 * Draws the current month as a grid of tiles, one column for each weekday, with a header and
 * weekday names above. The payload provides counts, colours and the first weekday, while the date
 * comes from the occasion. The grid is built first, since its number of weeks determines the
 * layout and thereby each position.
 */
import type { Translate } from '@/i18n/i18n'
import type { WidgetScene } from '@/types/widget-scene'
import { buildMonthlyHeatmapGrid } from '@/views/statistics/heatmap'
import { getHeatmapCellFill, resolveHeatmapColors } from '@/views/statistics/heatmap-colors'
import { getSquareLayout } from '@/views/statistics/heatmap-layout'
import { getEnglishShortMonth, getWidgetOrderedWeekdays } from '@/views/statistics/months'
import type { MonthlyHeatmapPayload } from '../heatmap-feed'
import { groundOf, kept, type Occasion } from './kept'
import { collectBoxes, words } from './marks'

/** This month as a heat map. */
export function drawMonth({ texts, width, height, now }: Occasion, t: Translate): WidgetScene {
  const sent = kept<Partial<MonthlyHeatmapPayload>>(texts, 'monthlyHeatmapWidget', {})
  const year = now.getFullYear()
  const month = now.getMonth() + 1
  const { weekStartDay = 0, weekdays = getWidgetOrderedWeekdays(weekStartDay, t) } = sent
  // Last month's numbers say nothing about this one.
  const { counts, typeMasks } = sent.year === year && sent.month === month ? sent : {}
  // Without counts the grid still has its days, so a new month appears with no active ones until
  // new data is sent.
  const grid = buildMonthlyHeatmapGrid({ year, month, counts, typeMasks, weekStartDay, today: now })
  const { look, ...ground } = groundOf(texts)
  const colors = resolveHeatmapColors(sent.themeColors, look.isLightBg)

  // The layout is made for a square of the shorter side; what a longer side has to spare is split
  // evenly around the block.
  const side = Math.min(width, height)
  const layout = getSquareLayout(side, grid.weeks.length)
  const { tileWidth: tile, tileRadius: radius, columnGap, rowGap, todayLine, futureLine } = layout
  const { headerHeight, headerGap, weekdayHeight, weekdayGap } = layout
  // Gaps lie only between tiles: with tiles of 40 and gaps of 4, seven columns take 304 and five
  // weeks 216. At a width of 338 the block then starts at 17.
  const inner = 7 * tile + 6 * columnGap
  const tall = grid.weeks.length * (tile + rowGap) - rowGap
  const above = headerHeight + headerGap + weekdayHeight + weekdayGap
  const left = (width - inner) / 2
  const top = (height - above - tall) / 2

  const tiles = collectBoxes()
  const lines = collectBoxes()
  grid.weeks.forEach((week, row) => {
    week.forEach((cell, column) => {
      // A place without a cell is skipped, yet keeps its column, so the other days stay below
      // their weekday.
      if (!cell) return
      const x = left + column * (tile + columnGap)
      const y = top + above + row * (tile + rowGap)
      const place = { width: tile, height: tile, radius }
      tiles.add(x, y, place, getHeatmapCellFill(cell, colors))
      // Today comes first, so it never gets the border of a future day. Outlines are collected
      // apart from the tiles and listed after them, or a tile could cover them.
      if (cell.isToday) lines.add(x, y, { ...place, line: todayLine }, [look.primaryTextColor])
      else if (cell.isFuture && cell.level === 0) {
        lines.add(x, y, { ...place, line: futureLine }, [colors.emptyFutureBorder])
      }
    })
  })
  const names = {
    year,
    month,
    monthPadded: String(month).padStart(2, '0'),
    monthShort: getEnglishShortMonth(month),
  }
  // Counted by the grid and not taken from the payload, so header and tiles agree even when the
  // sent month is over.
  const count = grid.activeDays
  const line = { x: left, y: top, width: inner, height: headerHeight }
  return {
    width,
    height,
    ...ground,
    words: t('statistic_heatmap_subtitle', { ...names, count }),
    marks: [
      words({ ...line, size: layout.titleSize }, [
        t('statistic_heatmap_month', names),
        look.primaryTextColor,
        true,
      ]),
      words({ ...line, size: layout.daysSize, align: 'end' }, [
        t('statistic_heatmap_days', { count }),
        look.secondaryTextColor,
      ]),
      ...weekdays.map((name, column) =>
        words(
          {
            x: left + column * (tile + columnGap),
            y: top + headerHeight + headerGap,
            width: tile,
            height: weekdayHeight,
            size: layout.weekdaySize,
            align: 'center',
          },
          [name, look.secondaryTextColor],
        ),
      ),
      ...tiles.marks(),
      ...lines.marks(),
    ],
  }
}
