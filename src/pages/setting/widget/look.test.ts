/*
 * Checks the pure functions behind the settings page: which colours the dialog starts with, what
 * it gives back, how a stored look becomes sections and a look again, and which years are offered.
 * Most looks go through `sectionsOf` first, so the cases begin with data as it is stored.
 */
import { expect, test } from 'vitest'
import type { WidgetConfig } from '@/state/statistics'
import { themeDefault } from '@/theme/type-colors'
import {
  convertWidgetHexSlotsToRgb,
  hasValidWidgetCustomColors,
  resolveInitialWidgetHexSlots,
} from './color-slots'
import { lookOf, previewYears, sectionsOf } from './look-sections'

/**
 * What the dialog shows for a background without usable colours of its own.
 */
const USUAL_BG = ['#102030', '#102030', '#3F618F']
const GREENS = ['#66C73C', '#56B136', '#44992F', '#338125', '#185D1A']

/**
 * Through `sectionsOf`, so that the defaults are filled in as they are on the page.
 */
const bgOf = (bg: WidgetConfig['bg']) => sectionsOf({ bg }).bg
const themeOf = (theme: WidgetConfig['theme']) => sectionsOf({ theme }).theme

// A background needs its first two colours. The case 'two' passes with an empty third, which
// becomes an empty string. 'One' has two colours as well, but with a gap in second place, and 300
// is beyond what a channel can hold; both fall back to the usual colours.
test.each([
  ['none', undefined, USUAL_BG, false],
  ['a picture', { selected: 'image', data: '/a.jpg' }, USUAL_BG, false],
  [
    'two',
    { selected: 'custom', data: [[1, 2, 3], [4, 5, 6], []] },
    ['#010203', '#040506', ''],
    true,
  ],
  ['one', { selected: 'custom', data: [[1, 2, 3], [], [4, 5, 6]] }, USUAL_BG, false],
  [
    'no colour',
    {
      selected: 'custom',
      data: [
        [1, 2, 300],
        [4, 5, 6],
      ],
    },
    USUAL_BG,
    false,
  ],
] satisfies [string, WidgetConfig['bg'], string[], boolean][])(
  'the colours of a background begin with its own or the usual ones: %s',
  (_name, bg, slots, own) => {
    expect(resolveInitialWidgetHexSlots(bgOf(bg), 'bg')).toEqual(slots)
    expect(hasValidWidgetCustomColors(bgOf(bg), 'bg')).toBe(own)
  },
)

test('the colours of the types begin with those of the chosen theme', () => {
  const gitHub = themeOf({ selected: 'gitHub', data: themeDefault.gitHub.data })
  expect(resolveInitialWidgetHexSlots(gitHub, 'theme')).toEqual(GREENS)
  // Four colours where a theme needs five. The set is passed over as a whole, not filled up, and
  // the chosen theme's colours come next.
  const own = { ...gitHub, data: { ...gitHub.data, custom: themeDefault.gitHub.data.slice(1) } }
  expect(hasValidWidgetCustomColors(own, 'theme')).toBe(false)
  expect(resolveInitialWidgetHexSlots(own, 'theme')).toEqual(GREENS)
})

// The position of the gap decides: an empty third colour becomes an empty triple, an empty second
// one makes the result null. So does a theme with four colours.
test.each([
  ['bg', ['#010203', '#040506', ''], [[1, 2, 3], [4, 5, 6], []]],
  ['bg', ['#010203', '', '#040506'], null],
  ['theme', GREENS, themeDefault.gitHub.data],
  ['theme', GREENS.slice(1), null],
] as const)('for a %s, %j become %j', (type, slots, colors) => {
  expect(convertWidgetHexSlotsToRgb(slots, type)).toEqual(colors)
})

test('a saved look comes back as it was, and what is unknown in it as usual', () => {
  const saved: WidgetConfig = {
    bg: { selected: 'custom', data: [[1, 2, 3], [4, 5, 6], []] },
    theme: { selected: 'gitHub', data: themeDefault.gitHub.data },
    shape: { selected: 'square', data: 'Rect' },
  }
  expect(lookOf(sectionsOf(saved))).toEqual(saved)
  // 'toString' is no choice of its own, though every object inherits it, and null stands for a
  // part that was stored without a value. Both have to end as the usual look.
  const stored = JSON.parse('{"bg":{"selected":"toString","data":[]},"theme":null}')
  expect(lookOf(sectionsOf(stored))).toEqual(lookOf(sectionsOf({})))
  // An older version kept a choice without colours.
  const old = {
    selected: 'gitHub',
    data: [
      [102, 102, 102],
      [255, 255, 255],
    ],
  } as const
  // Two colours are too few for the types, so the theme's usual ones take their place.
  expect(themeOf(old).data.gitHub).toEqual(themeDefault.gitHub.data)
})

test('colours of the user’s own can be chosen again after another look was saved', () => {
  const ground = [[1, 2, 3], [4, 5, 6], []]
  const types = themeDefault.gitHub.data
  let saved: WidgetConfig = {
    bg: { selected: 'custom', data: ground },
    theme: { selected: 'custom', data: types },
  }
  // Two rounds on purpose. In the first, the colours come from `data` and move to `own`; in the
  // second they are found in `own` alone and have to survive being saved from there.
  for (const selected of ['default', 'image'] as const) {
    const { bg, theme, shape } = sectionsOf(saved)
    const next = {
      bg: { ...bg, selected },
      theme: { ...theme, selected: 'default' as const },
      shape,
    }
    // By way of JSON, as a stored look has to survive being written as text.
    saved = JSON.parse(JSON.stringify(lookOf(next)))
  }
  const { bg, theme } = sectionsOf(saved)
  expect([bg.selected, bg.data.custom]).toEqual(['image', ground])
  expect([theme.selected, theme.data.custom]).toEqual(['default', types])
})

test('the preview offers five years, the present one first', () => {
  expect(previewYears(undefined, 2026)).toEqual([2026])
  // Six years with scores. Beside 2026 there is room for four of them, so 2020 and 2018 drop out.
  // With 2025 as the present year the duplicate falls away and 2020 fits in again.
  const score = Object.fromEntries([2018, 2020, 2021, 2023, 2024, 2025].map((year) => [year, []]))
  expect(previewYears(score, 2026)).toEqual([2026, 2025, 2024, 2023, 2021])
  expect(previewYears(score, 2025)).toEqual([2025, 2024, 2023, 2021, 2020])
})
