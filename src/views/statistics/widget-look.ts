import type { WidgetConfig } from '@/state/statistics'
import { type ColorTriple, convertColor, getDefaultColors, themeDefault } from '@/theme/type-colors'

/** The backgrounds that the user can choose from, top to bottom; `themeDefault` has the colours. */
export const bgDefault = {
  selected: 'default',
  default: {
    title: '默认',
    data: [
      [16, 32, 48],
      [16, 32, 48],
      [63, 97, 143],
    ],
  },
  image: { title: '图片', data: '' },
  custom: { title: '自定义', data: [[], [], []] },
} as const

export const shapeDefault = {
  selected: 'default',
  default: { title: '默认', data: 'Circle' },
  square: { title: '方形', data: 'Rect' },
} as const

/** The colours of a background, two at least; the default ones for a picture and without a choice. */
export function getDefaultWidgetBgColors(data: readonly ColorTriple[] | string = ''): string[] {
  const colors = typeof data === 'string' ? [] : data.map(convertColor).filter(Boolean)
  const [first] = colors
  if (!first) return bgDefault.default.data.map(convertColor)
  return colors.length === 1 ? [first, first] : colors
}

/** The user's choice, or five colours that somebody has already chosen. */
export type DotTheme = WidgetConfig['theme'] | readonly ColorTriple[]

export const isColorList = (theme: DotTheme): theme is readonly ColorTriple[] =>
  Array.isArray(theme)

/** The default colours as they can be told from a light ground. */
export const LIGHT_SURFACE_DEFAULT_THEME_COLORS: readonly ColorTriple[] = [
  [111, 155, 42],
  [224, 98, 120],
  [113, 128, 235],
  [36, 156, 120],
  [188, 129, 14],
]

/** The colours of the item types on panels and charts. */
export function getThemeColorsForSurface(
  theme: DotTheme,
  { lightSurface = false } = {},
): readonly ColorTriple[] {
  if (isColorList(theme)) return getDefaultColors(theme)
  const colors = theme ? getDefaultColors(theme.data, theme.selected) : themeDefault.default.data
  if (!lightSurface || (theme && theme.selected !== 'default')) return colors
  return themeDefault.default.data.map((usual, i) => {
    const color = colors[i] ?? []
    const isUsual = color.length < 3 || color.join() === usual.join()
    return (isUsual && LIGHT_SURFACE_DEFAULT_THEME_COLORS[i]) || color
  })
}
