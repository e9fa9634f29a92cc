/*
 * Draws the widgets from fixed texts at fixed dates and checks the resulting marks, or the SVG
 * made of them. The helpers reduce a scene to a number of boxes or to one joined text, so the
 * tests do not depend on how boxes are grouped.
 */
import { expect, test } from 'vitest'
import type { HomeWidget } from '@/platform/home-screen'
import type { KeptTexts } from '@/platform/home-widget'
import { svgOf } from '@/platform/widget-svg'
import { store } from '@/state/store'
import { userSettingAtom } from '@/state/user-setting'
import type { WidgetBoxes, WidgetMark } from '@/types/widget-scene'
import { drawWidget } from './draw'

/**
 * The same colour as [197, 238, 51] in the calendar item below, so one constant finds active boxes
 * in all three widgets.
 */
const BOOK = '#C5EE33'

/**
 * The title holds a control character and half of a surrogate pair, neither of which may reach the
 * SVG.
 */
const SENT: KeptTexts = {
  year: '2026',
  score: JSON.stringify(Array(365).fill(1)),
  count: '[0,0,7,0,0,9]',
  monthlyHeatmapWidget: JSON.stringify({
    year: 2026,
    month: 12,
    weekStartDay: 1,
    weekdays: [...'MTWTFSS'],
    counts: Array(31).fill(1),
    typeMasks: Array(31).fill(1),
  }),
  calendarWidgetData: JSON.stringify({
    v: 1,
    mode: 'cover',
    days: { '2026-12-31': { n: 2, items: [{ t: 'A\b & <B\ud842>', c: [197, 238, 51] }] } },
  }),
}

const isBoxes = (mark: WidgetMark): mark is WidgetBoxes => mark.kind === 'boxes'
/**
 * Boxes of one look share a mark, so positions are counted and not marks.
 */
const countOf = (marks: WidgetMark[], wanted: (boxes: WidgetBoxes) => boolean): number =>
  marks
    .filter(isBoxes)
    .filter(wanted)
    .reduce((sum, { at }) => sum + at.length, 0)
/**
 * Parts of one mark are joined without a separator, so an expected title must lie within a single
 * mark.
 */
const textsOf = (marks: WidgetMark[]): string =>
  marks
    .map((mark) => (mark.kind === 'words' ? mark.parts.map(({ text }) => text).join('') : ''))
    .join('|')

// What happened is drawn on its days; the day, the month and the year move on without the app.
test.each<[HomeWidget, Date, active: number, title: string]>([
  ['NomraYear', new Date(2026, 11, 31), 365, '2026'],
  ['NomraYear', new Date(2027, 0, 1), 0, '2027'],
  ['NomraMonth', new Date(2026, 11, 31), 31, 'Dec'],
  ['NomraMonth', new Date(2027, 0, 1), 0, 'Jan'],
  ['NomraCalendar', new Date(2026, 11, 31), 1, 'Dec\u00a02026'],
  ['NomraCalendar', new Date(2027, 0, 1), 0, 'Jan\u00a02027'],
])('%s on %s', async (widget, now, active, title) => {
  await store.set(userSettingAtom, { languageMode: 2 })
  const { marks } = await drawWidget({ widget, width: 338, height: 354, now }, SENT)
  expect(countOf(marks, ({ paints }) => paints[0]?.color === BOOK)).toBe(active)
  expect(textsOf(marks)).toContain(title)
  // Only the outline of today may be thicker than 1; those of future days must stay at or below
  // it.
  if (widget !== 'NomraYear') expect(countOf(marks, ({ line }) => (line ?? 0) > 1)).toBe(1)
})

test('a widget stands on the home screen before the app was ever opened', async () => {
  for (const widget of ['NomraYear', 'NomraMonth', 'NomraCalendar'] as const) {
    const scene = await drawWidget({ widget, width: 150, height: 150, now: new Date() }, {})
    expect(scene.marks.length).toBeGreaterThan(2)
    expect(scene.ground).toEqual(['#102030', '#102030', '#3F618F'])
  }
})

test.each([
  [250, 110],
  [250, 260],
  [420, 260],
])('in %d by %d the numbers stand beside the year', async (width, height) => {
  await store.set(userSettingAtom, { languageMode: 2 })
  const occasion = { widget: 'NomraYear', width, height, now: new Date(2026, 11, 31) } as const
  // Longer numbers than in the other tests, to make the line as crowded as possible.
  const { marks } = await drawWidget(occasion, { ...SENT, count: '[0,0,1234,0,0,1234]' })
  const lines = marks.filter((mark) => mark.kind === 'words')
  // Most characters are wider than half of their size.
  const taken = lines.map(
    ({ size, parts }) => (size / 2) * parts.map(({ text }) => text).join('').length,
  )
  expect(taken).toHaveLength(2)
  // Both texts share one line, so their least widths together must stay below its width.
  expect((taken[0] ?? 0) + (taken[1] ?? 0)).toBeLessThan(lines[0]?.width ?? 0)
})

test('titles are texts in the drawing, and a picture that is gone leaves the ground', async () => {
  const texts = { ...SENT, backgroundImageFileName: 'gone.jpg' }
  const now = new Date(2026, 11, 31)
  // At 600 a cell is about 73 wide, room for 5.86 font sizes; the title takes 5.45 and stays on
  // one line, as the search for it needs.
  const size = { width: 600, height: 600, now }
  const scene = await drawWidget({ widget: 'NomraCalendar', ...size }, texts)
  expect(scene.picture).toBe('gone.jpg')
  const without = svgOf(scene, () => undefined)
  expect(without).toContain('A &amp; &lt;B&gt;')
  expect(without).not.toContain('<image')
  expect(svgOf(scene, () => 'data:image/jpeg;base64,AA')).toContain('<image')
})
