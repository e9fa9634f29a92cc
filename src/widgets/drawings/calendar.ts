/*
 * Turns the calendar data kept as text into a scene of positioned marks, for a whole month or for
 * today's week alone. Sizes are derived first, from the outside in: padding, header, then cells.
 * Each day is then drawn into three shared collections, which are joined at the end as grounds,
 * contents and today's ring. That order matters wherever marks are painted in list order. The date
 * comes from the occasion and not from the payload, so the grid moves on even when nothing new was
 * sent.
 */
import type { Translate } from '@/i18n/i18n'
import { convertColor } from '@/theme/type-colors'
import type { WidgetMark, WidgetScene } from '@/types/widget-scene'
import { getContrastRatio } from '@/utils/contrast'
import { formatDateKey } from '@/utils/days'
import { getWeeksOfMonth } from '@/views/calendar/weeks'
import { getCardOrderedWeekdays, monthValues } from '@/views/statistics/months'
import type { CalendarWidgetItem, CalendarWidgetPayload } from '../calendar-feed'
import { groundOf, kept, type Occasion } from './kept'
import { collectBoxes, linesOf, words } from './marks'

/** A lower widget has room for one week only. */
const MONTH_HEIGHT = 240

interface Box {
  x: number
  y: number
  width: number
  height: number
}

const INK = '#15192D'
/**
 * White wins as soon as its contrast is above 3, even where the dark ink would contrast more.
 */
const readableOn = (color: string): string =>
  getContrastRatio('#FFFFFF', color) > 3 ? '#FFFFFF' : INK

/** A work without a picture: its title on the colour of its type. */
function titled({ t: title, c }: CalendarWidgetItem, box: Box, radius: number): WidgetMark[] {
  const color = convertColor(c)
  const size = Math.min(11, Math.max(7, box.width * 0.2))
  const inset = size * 0.4
  // At least one line, because linesOf begins with one and stops only when its count equals this
  // number; with zero it would never cut a title off. A box 44 wide and 40 high gives size 8.8,
  // inset 3.52 and floor(36.48 / 11) = 3 lines.
  const most = Math.max(1, Math.floor((box.height - inset) / (size * 1.25)))
  // A narrower box keeps its colour but gets no words.
  const isReadable = box.width >= READABLE_WIDTH
  const lines = isReadable ? linesOf(title, box.width - 2 * inset, size, most) : []
  const ground = collectBoxes()
  ground.add(box.x, box.y, { width: box.width, height: box.height, radius }, [color])
  const top = box.y + (box.height - lines.length * size * 1.25) / 2
  return [
    ...ground.marks(),
    ...lines.map((line, index) =>
      words(
        {
          x: box.x + inset,
          y: top + index * size * 1.25,
          width: box.width - 2 * inset,
          height: size * 1.25,
          size,
        },
        [line, readableOn(color)],
      ),
    ),
  ]
}

const GAP = 1.5

/** Divides a box among up to four covers. */
function divide({ x, y, width, height }: Box, count: number): Box[] {
  // Two covers stand side by side, three or four take two rows. Three in a box of 44 by 60 give
  // parts of 21.25 by 29.25, the third starting 30.75 lower at the full width of 44. A fifth would
  // fall below the box, so callers must keep to four.
  const columns = count > 1 ? 2 : 1
  const rows = count > 2 ? 2 : 1
  const part = {
    width: (width - (columns - 1) * GAP) / columns,
    height: (height - (rows - 1) * GAP) / rows,
  }
  return Array.from({ length: count }, (_, index) => ({
    x: x + (index % 2) * (part.width + GAP),
    y: y + Math.floor(index / 2) * (part.height + GAP),
    // The last of three lies below the others.
    width: count === 3 && index === 2 ? width : part.width,
    height: part.height,
  }))
}

/** Divides a box among titles, one below the other. */
function stack(box: Box, count: number): Box[] {
  // Two titles in a height of 41.5 get 20 each, the second 21.5 below the first. A count of zero
  // divides by zero here, but the array is then empty and the result goes unused.
  const height = (box.height - (count - 1) * GAP) / count
  return Array.from({ length: count }, (_, row) => ({
    ...box,
    y: box.y + row * (height + GAP),
    height,
  }))
}

/**
 * Both are keyed by the mode of the payload. Which one applies to a day depends on whether its
 * first item has a file.
 */
const MOST_COVERS = { cover: 1, covers: 4, title: 0 }
const MOST_TITLES = { cover: 1, covers: 2, title: 2 }
/** In less width no word can be read. */
const READABLE_WIDTH = 28

/** The month, or the week of a low widget, with what happened on its days. */
export function drawCalendar({ texts, width, height, now }: Occasion, t: Translate): WidgetScene {
  // Before anything was sent, kept answers an empty object, so each field needs a fallback; the
  // one for weekdays follows below, as it depends on the first day of the week.
  const {
    weekStartDay = 0,
    mode = 'cover',
    days = {},
    weekdays,
    brand = 'Nomra',
  } = kept<Partial<CalendarWidgetPayload>>(texts, 'calendarWidgetData', {})
  const { look, ...ground } = groundOf(texts)
  const year = now.getFullYear()
  const month = now.getMonth() + 1
  const today = formatDateKey(now)
  const weeks = getWeeksOfMonth(year, month, weekStartDay)
  // The cell height is divided by the number of weeks left here, so one must remain; today lies in
  // the month asked for, which is what the search relies on.
  const shown =
    height < MONTH_HEIGHT
      ? weeks.filter((week) => week.some((day) => formatDateKey(day) === today))
      : weeks

  const padding = Math.max(10, Math.min(width, height) * 0.045)
  const inner = width - 2 * padding
  const header = Math.min(26, Math.max(16, height * 0.07))
  const weekdayHeight = header * 0.68
  const above = padding + header + weekdayHeight + padding * 0.35
  const gap = Math.max(2.5, inner * 0.01)
  // At 338 by 354 the padding is 15.21, the gap about 3.08 and a cell about 41.3 wide; five weeks
  // make it about 52.9 high.
  const cell = {
    width: (inner - 6 * gap) / 7,
    height: (height - above - padding - (shown.length - 1) * gap) / shown.length,
  }
  const radius = Math.min(7, cell.width * 0.16)
  const daySize = Math.min(13, Math.max(8.5, cell.width * 0.25))

  // Grounds of empty days go below everything and rings above it, so a cover cannot hide the ring
  // of today.
  const empty = collectBoxes()
  const marks: WidgetMark[] = []
  const rings = collectBoxes()

  const drawItems = (items: CalendarWidgetItem[], box: Box) => {
    // The first item decides for the whole day: with a file the box is divided as for covers,
    // otherwise it is stacked. A later item without a file still takes its divided place, as a
    // coloured block.
    const corner = items.length > 1 ? Math.min(3, radius) : radius
    const boxes = items[0]?.f ? divide(box, items.length) : stack(box, items.length)
    boxes.forEach((place, index) => {
      const item = items[index]
      if (item?.f) {
        marks.push({ kind: 'picture', ...place, radius: corner, file: `calendar-covers/${item.f}` })
      } else if (item) marks.push(...titled(item, place, corner))
    })
  }
  /** A text that can be read on any cover, at the upper left or the lower right corner. */
  const drawBadge = (text: string, box: Box, atEnd = false) => {
    // The width is estimated from the number of characters: at a day size of 10, "31" gets 18.5 by
    // 13.
    const size = { width: daySize * (0.55 * text.length + 0.75), height: daySize * 1.3 }
    const x = atEnd ? box.x + box.width - size.width - 2 : box.x + 2
    const y = atEnd ? box.y + box.height - size.height - 2 : box.y + 2
    // The chip has a collection of its own because it must come right after its cover and before
    // its text; in a shared one it would be listed apart from them.
    const chip = collectBoxes()
    chip.add(x, y, { ...size, radius: daySize * 0.4 }, ['rgba(0, 0, 0, 0.6)'])
    const place = { x, y, ...size, size: daySize * 0.9, align: 'center' } as const
    marks.push(...chip.marks(), words(place, [text, '#FFFFFF', true]))
  }
  const drawDay = (date: Date, box: Box) => {
    const key = formatDateKey(date)
    const { n = 0, items = [] } = days[key] ?? {}
    // Titles need more room than covers.
    const most = items[0]?.f ? MOST_COVERS[mode] : MOST_TITLES[mode]
    // The payload may hold more items than the mode has room for, so the rest is dropped here.
    const shown = items.slice(0, most)
    const number = String(date.getDate())
    if (shown[0]?.f) {
      drawItems(shown, box)
      drawBadge(number, box)
      // The total n may exceed the items sent: with 6 works and 4 covers shown the badge reads
      // "+2".
      if (n > shown.length) drawBadge(`+${n - shown.length}`, box, true)
    } else {
      const ground = look.isLightBg ? 'rgba(0, 0, 0, 0.05)' : 'rgba(255, 255, 255, 0.07)'
      empty.add(box.x, box.y, { width: box.width, height: box.height, radius }, [ground])
      // Without works the number has the day for itself.
      const height = shown.length > 0 ? daySize * 1.35 : box.height
      const color = key === today ? look.primaryTextColor : look.secondaryTextColor
      marks.push(
        words({ ...box, height, size: daySize, align: 'center' }, [number, color, key === today]),
      )
      // On a day without works the number took the full height, so no height is left and there is
      // nothing to draw.
      drawItems(shown, { ...box, y: box.y + height, height: box.height - height })
    }
    if (key === today) {
      const place = { width: box.width, height: box.height, radius, line: 1.8 }
      rings.add(box.x, box.y, place, [look.highlightColor])
    }
  }

  shown.forEach((week, row) => {
    week.forEach((date, column) => {
      // In the month view, days of the neighbouring months leave a gap. A single week shows all
      // seven, even when it reaches into another month.
      if (shown.length > 1 && date.getMonth() + 1 !== month) return
      const x = padding + column * (cell.width + gap)
      drawDay(date, { x, y: above + row * (cell.height + gap), ...cell })
    })
  })
  const title = t('statistic_heatmap_month', monthValues(year, month))
  const line = { x: padding, y: padding * 0.8, width: inner, height: header }
  return {
    width,
    height,
    ...ground,
    opens: 'nmwidget://calendar',
    words: `${brand}, ${title} ${year}`,
    marks: [
      words(
        { ...line, size: header * 0.74 },
        [`${title}\u00a0`, look.primaryTextColor, true],
        [String(year), look.secondaryTextColor],
      ),
      words({ ...line, size: header * 0.54, align: 'end' }, [brand, look.secondaryTextColor, true]),
      ...(weekdays ?? getCardOrderedWeekdays(weekStartDay, t)).map((name, column) =>
        words(
          {
            x: padding + column * (cell.width + gap),
            y: line.y + header,
            width: cell.width,
            height: weekdayHeight,
            size: Math.min(11, weekdayHeight * 0.72),
            align: 'center',
          },
          [name, look.secondaryTextColor],
        ),
      ),
      ...empty.marks(),
      ...marks,
      ...rings.marks(),
    ],
  }
}
