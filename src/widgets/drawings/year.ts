/*
 * Turns the texts stored for the widgets into a scene with a header line and a grid of one dot per
 * day. The stored year is checked first, because score and counts belong to it; looks, shape and
 * colours are taken whatever the year. Sizes then follow from the outside in: padding, header, the
 * room left, the dot diameter, and from that the grid and its corner. Dots are gathered in boxes
 * while the loop runs and come out as marks after the two header texts.
 */
import type { Translate } from '@/i18n/i18n'
import type { WidgetConfig } from '@/state/statistics'
import { type ColorTriple, getDefaultColors, themeDefault, typeColorOf } from '@/theme/type-colors'
import type { WidgetScene } from '@/types/widget-scene'
import { dotMetricsOf, getDotList } from '@/views/statistics/dot-grid'
import { groundOf, kept, type Occasion } from './kept'
import { collectBoxes, lengthOf, words } from './marks'

/** In diameters of a dot. */
const GAP = 0.58
/**
 * 31 dots across and 12 down, with a gap between neighbours but none after the last: 31 * 1.58 -
 * 0.58 = 48.4 diameters wide and 12 * 1.58 - 0.58 = 18.38 high.
 */
const GRID = { width: 31 * (1 + GAP) - GAP, height: 12 * (1 + GAP) - GAP }

/** In heights of the header. */
const YEAR_SIZE = 0.82
const NUMBERS_SIZE = 0.66

/** This year in dots under its numbers of books and films. */
export function drawYear({ texts, width, height, now }: Occasion, t: Translate): WidgetScene {
  const year = now.getFullYear()
  // What was sent for another year says nothing about this one.
  const isSent = kept(texts, 'year', year) === year
  const score = isSent ? kept<number[]>(texts, 'score', []) : []
  // The places are those in which `sendYear` writes `count`: index 2 is finished books, index 5
  // finished films.
  const [, , books = 0, , , films = 0] = isSent ? kept<number[]>(texts, 'count', []) : []
  const colors = getDefaultColors(
    kept<readonly ColorTriple[]>(texts, 'theme', themeDefault.default.data),
  )
  const { look, ...ground } = groundOf(texts)

  const padding = Math.max(10, Math.min(width, height) * 0.085)
  const header = Math.min(24, Math.max(14, height * 0.11))
  const room = { width: width - 2 * padding, height: height - 2 * padding - header * 1.45 }
  // The tighter direction decides. At 320 by 150 the padding is 12.75 and the header 16.5, so
  // 294.5 by about 100.6 remain; the width would allow 6.08, the height only 5.47, which wins.
  // Below 2 a dot does not shrink, even if the grid then outgrows the room.
  const diameter = Math.max(2, Math.min(room.width / GRID.width, room.height / GRID.height))
  const metrics = dotMetricsOf(diameter, diameter * GAP)
  const grid = { width: diameter * GRID.width, height: diameter * GRID.height }
  const left = (width - grid.width) / 2
  // Header, its gap of 0.45 header heights and grid are centred as one block.
  const top = (height - header * 1.45 - grid.height) / 2

  const dots = collectBoxes()
  const shape = kept<NonNullable<WidgetConfig['shape']>['data']>(texts, 'shape', 'Circle')
  for (const dot of getDotList({
    ...metrics,
    year,
    score: { [year]: score },
    shape,
    colors,
    background: look,
    today: now,
  })) {
    const { x, y, size, radius } = dot
    const place = { width: size, height: size, radius }
    dots.add(left + x, top + header * 1.45 + y, place, dot.colors)
  }
  const line = { x: left, y: top, width: grid.width, height: header }
  const done = [
    { color: typeColorOf(0, colors), count: books, name: t('widget_read') },
    { color: typeColorOf(1, colors), count: films, name: t('widget_watch') },
  ]
  const numbers = done.flatMap(({ color, count, name }, index): [string, string, boolean?][] => [
    [`${index > 0 ? '\u00a0\u00a0\u00a0' : ''}●\u00a0`, color],
    [`${count}\u00a0`, look.primaryTextColor, true],
    [name, look.secondaryTextColor],
  ])
  // A widget that is as high as wide has less room for them than its height would let them take.
  const needed =
    YEAR_SIZE * lengthOf(`${year}\u00a0\u00a0`) +
    NUMBERS_SIZE * lengthOf(numbers.map(([text]) => text).join(''))
  // Text length grows in step with its size, so the grid's width divided by the length at size 1
  // is the largest size at which both texts fit on one line.
  const size = Math.min(header, grid.width / needed)
  return {
    width,
    height,
    ...ground,
    words: [year, ...done.map(({ name, count }) => `${name} ${count}`)].join(', '),
    marks: [
      words({ ...line, size: size * YEAR_SIZE }, [String(year), look.primaryTextColor, true]),
      words({ ...line, size: size * NUMBERS_SIZE, align: 'end' }, ...numbers),
      ...dots.marks(),
    ],
  }
}
