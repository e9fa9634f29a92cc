/*
 * Checks the colours, sizes and paths behind the dots of a year, the heat map and the widget
 * background. Themes and backgrounds go in as they may be stored, incomplete or out of range, and
 * the tests fix what each function falls back to.
 */
import { expect, test } from 'vitest'
import { themeDefault } from '@/theme/type-colors'
import { calculateDotMetrics, getDotList, groupDots } from './dot-grid'
import { getHeatmapCellFill, resolveDotThemeColors, resolveHeatmapColors } from './heatmap-colors'
import {
  getDefaultWidgetBgColors,
  getThemeColorsForSurface,
  getWidgetBackgroundLook,
  LIGHT_SURFACE_DEFAULT_THEME_COLORS,
} from './widget-look'

const usual = themeDefault.default.data
const BOOK = 'rgb(197, 238, 51)'
const FILM = 'rgb(237, 119, 138)'

// Padding of 24 leaves nothing of the first two widths, so the fallback of 5.8 applies. 100 and
// 2000 run into the limits 3.5 and 9.5. For 340, 316 / 48.69 gives 6.49 after rounding down.
test.each([
  [0, 5.8, 3.36],
  [24, 5.8, 3.36],
  [100, 3.5, 2.03],
  [340, 6.49, 3.76],
  [2000, 9.5, 5.51],
])('a width of %d has dots of %d and gaps of %d', (width, dotDiameter, dotGap) => {
  const metrics = calculateDotMetrics(width, 24)
  expect(metrics.dotDiameter).toBe(dotDiameter)
  expect(metrics.dotGap).toBeCloseTo(dotGap, 1)
  // Rounding down keeps the drawing within its width: 31 × 10.25 − 1.88 is 315.87 of 316. At the
  // least dot size the drawing may be wider than the room, so 100 isn't checked.
  if (width === 340) expect(metrics.svgWidth).toBeLessThanOrEqual(width - 24)
})

test('a year has a dot for each day, in the colours of what was finished', () => {
  // Digits are read from the right, one for each type: 10 is a film, 11 a book and a film. The 2
  // of 200,000 stands in a sixth place, for which the theme has no colour, so that day looks
  // empty.
  const score = { 2024: [10, 11, 200_000, 0] }
  const options = { score, colors: usual, dotDiameter: 6, dotGap: 4 }
  // Half an hour into 5 January, the 4th has passed while the 5th still has the colour of days to
  // come.
  const today = new Date(2024, 0, 5, 0, 30)
  const dots = getDotList({ ...options, year: 2024, today })
  const [past, now] = ['rgb(102, 102, 102)', 'rgb(255, 255, 255)']
  expect(dots.slice(0, 6).map(({ colors }) => colors)).toEqual([
    [FILM],
    [BOOK, FILM],
    [past],
    [past],
    [now],
    [now],
  ])
  const background = getWidgetBackgroundLook({ selected: 'custom', data: [[255, 255, 255]] })
  const onLight = getDotList({ ...options, year: 2024, today, background })
  expect(onLight[5]?.colors).not.toEqual([now])
  expect(dots).toHaveLength(366)
  expect(new Set(dots.map(({ key }) => key)).size).toBe(366)
  // February is two days shorter, in other years three.
  expect(dots[31]).toMatchObject({ x: 10, y: 10, size: 6, radius: 3 })
  // February 2023 has 28 days, so its row shifts by 1.5 steps of 10. No score exists for that year
  // and it is over, so every dot has the colour of a passed day.
  const other = getDotList({ ...options, year: 2023, today, shape: 'Rect' })
  expect(other[31]).toMatchObject({ x: 15, radius: 2 })
  expect(other.every(({ colors }) => colors[0] === past)).toBe(true)
})

// A path or a list without a usable colour gives the standard three. Empty entries are dropped,
// and a single colour left over is doubled.
test('a background has two colours at least', () => {
  const standard = ['rgb(16, 32, 48)', 'rgb(16, 32, 48)', 'rgb(63, 97, 143)']
  expect(getDefaultWidgetBgColors()).toEqual(standard)
  expect(getDefaultWidgetBgColors('/picture.jpg')).toEqual(standard)
  expect(getDefaultWidgetBgColors([[], [], []])).toEqual(standard)
  expect(getDefaultWidgetBgColors([[], [1, 2, 3]])).toEqual(['rgb(1, 2, 3)', 'rgb(1, 2, 3)'])
})

/**
 * The type colours with two greys in front; heat maps must skip the greys, or each type would take
 * the colour of another.
 */
const old = [[102, 102, 102], [255, 255, 255], ...usual]

// The darker set stands in for colours that weren't given. The usual colours passed as a list
// count as a choice and stay, and a default theme with one colour of its own has just the rest
// filled in.
test('only the default colours are darker on a light ground', () => {
  const onLight = (theme: Parameters<typeof getThemeColorsForSurface>[0]) =>
    getThemeColorsForSurface(theme, { lightSurface: true })
  expect(getThemeColorsForSurface(undefined)).toEqual(usual)
  expect(onLight(undefined)).toEqual(LIGHT_SURFACE_DEFAULT_THEME_COLORS)
  expect(onLight(usual)).toEqual(usual)
  expect(onLight({ selected: 'custom', data: [[1, 2, 3]] })).toEqual([[1, 2, 3]])
  const own = onLight({ selected: 'default', data: [[1, 2, 3]] })
  expect(own).toEqual([[1, 2, 3], ...LIGHT_SURFACE_DEFAULT_THEME_COLORS.slice(1)])
})

// Each colour is judged by its place: 300 is out of range and yields to the preset, while its
// sound neighbour stays. Data stored beside the choice "default" is ignored.
test('heat maps take what is sound of a theme', () => {
  expect(
    resolveDotThemeColors({
      selected: 'custom',
      data: [
        [300, 0, 0],
        [1, 2, 3],
      ],
    }),
  ).toEqual([usual[0], [1, 2, 3], ...usual.slice(2)])
  expect(resolveDotThemeColors({ selected: 'default', data: [[1, 2, 3]] })).toEqual(usual)
  expect(resolveDotThemeColors(old)).toEqual(usual)
  expect(resolveDotThemeColors({ selected: 'gitHub', data: [] })).toEqual(themeDefault.gitHub.data)
})

// Bits 0 and 1 select the first two colours. A day with a level but no type takes the first
// colour, and level 0 gives an empty colour whatever the mask says.
test('a day has the colours of its types', () => {
  const colors = resolveHeatmapColors(undefined)
  const day = { level: 1, typeMask: 0b11, isFuture: false } as const
  expect(getHeatmapCellFill(day, colors)).toEqual([BOOK, FILM])
  expect(getHeatmapCellFill({ ...day, typeMask: 0 }, colors)).toEqual([BOOK])
  expect(getHeatmapCellFill({ ...day, level: 0 }, colors)).toEqual([colors.emptyPast])
  expect(getHeatmapCellFill({ ...day, level: 0, isFuture: true }, colors)).toEqual([
    colors.emptyFuture,
  ])
})

// Groups keep the order in which their colours first appear. With a radius of half the size the
// straight parts shrink to h0 and v0, which makes the box a circle.
test('dots of one colour are one path, those with a gradient have one each', () => {
  const dot = { key: '', x: 2, y: 4, size: 6, radius: 3 }
  const square = { ...dot, x: 12, radius: 1 }
  const groups = groupDots([
    { ...dot, colors: [BOOK] },
    { ...dot, colors: [BOOK, FILM] },
    { ...square, colors: [BOOK] },
    { ...square, colors: [BOOK, FILM] },
  ])
  const circle = 'M5 4h0a3 3 0 0 1 3 3v0a3 3 0 0 1 -3 3h0a3 3 0 0 1 -3 -3v0a3 3 0 0 1 3 -3z'
  const rounded = 'M13 4h4a1 1 0 0 1 1 1v4a1 1 0 0 1 -1 1h-4a1 1 0 0 1 -1 -1v-4a1 1 0 0 1 1 -1z'
  expect(groups).toEqual([
    { colors: [BOOK], paths: [circle + rounded] },
    { colors: [BOOK, FILM], paths: [circle, rounded] },
  ])
})

// The greys 138 and 136 lie on either side of the point where texts turn from dark to white. A
// picture without a loaded address gives the same text colours as no choice.
test.each<[string, Parameters<typeof getWidgetBackgroundLook>, string, string]>([
  ['no choice', [undefined], '#ffffff', '#E5C38B'],
  ['a light colour', [{ selected: 'custom', data: [[138, 138, 138]] }], '#1c1c1e', '#1c1c1e'],
  ['a middle colour', [{ selected: 'custom', data: [[136, 136, 136]] }], '#ffffff', '#ffffff'],
  ['a picture', [{ selected: 'image', data: '/a.png' }, 'blob:a'], '#ffffff', '#E5C38B'],
  ['a picture that is gone', [{ selected: 'image', data: '/a.png' }], '#ffffff', '#E5C38B'],
])('texts can be read on %s', (_, [bg, picture], text, highlight) => {
  const look = getWidgetBackgroundLook(bg, picture)
  expect([look.primaryTextColor, look.highlightColor]).toEqual([text, highlight])
  expect(look.isLightBg).toBe(text !== '#ffffff')
})
