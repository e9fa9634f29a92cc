import type { WidgetConfig } from '@/state/statistics'
import { type ColorTriple, convertColor, getDefaultColors, themeDefault } from '@/theme/type-colors'
import { getContrastRatio, getRelativeLuminance } from '@/utils/contrast'

/** The backgrounds that the user can choose from, top to bottom; `themeDefault` has the colours. */
export const bgDefault = {
  selected: 'default',
  default: {
    title: 'widget_choice_default',
    data: [
      [16, 32, 48],
      [16, 32, 48],
      [63, 97, 143],
    ],
  },
  image: { title: 'widget_choice_image', data: '' },
  custom: { title: 'widget_choice_custom', data: [[], [], []] },
} as const

export const shapeDefault = {
  selected: 'default',
  default: { title: 'widget_choice_default', data: 'Circle' },
  square: { title: 'widget_choice_square', data: 'Rect' },
} as const

/** The colours of a background, two at least; the default ones for a picture and without a choice. */
export function getDefaultWidgetBgColors(data: readonly ColorTriple[] | string = ''): string[] {
  const colors = typeof data === 'string' ? [] : data.map(convertColor).filter(Boolean)
  const [first] = colors
  if (!first) return bgDefault.default.data.map(convertColor)
  return colors.length === 1 ? [first, first] : colors
}

/** A background, and the colours of texts that can be read on it. */
export interface WidgetBackgroundLook {
  /** The address of the picture; empty without one. */
  widgetBgImage: string
  /** Top to bottom. */
  widgetBgColors: string[]
  bgLuminance: number
  isLightBg: boolean
  primaryTextColor: string
  secondaryTextColor: string
  highlightColor: string
}

/** What small text needs against its ground. */
export const READABLE = 4.5

const GOLD = '#E5C38B'

/** A picture counts as dark: it is dimmed where texts stand on it. */
export function getWidgetBackgroundLook(
  bg: WidgetConfig['bg'],
  widgetBgImage = '',
): WidgetBackgroundLook {
  const widgetBgColors = getDefaultWidgetBgColors(bg?.data)
  const bgLuminance = widgetBgImage ? 0 : getRelativeLuminance(widgetBgColors[0] ?? '')
  const ground = { widgetBgImage, widgetBgColors, bgLuminance }
  if (bgLuminance > 0.25) {
    return {
      ...ground,
      isLightBg: true,
      primaryTextColor: '#1c1c1e',
      secondaryTextColor: 'rgba(0,0,0,0.65)',
      highlightColor: '#1c1c1e',
    }
  }
  return {
    ...ground,
    isLightBg: false,
    primaryTextColor: '#ffffff',
    secondaryTextColor: 'rgba(255,255,255,0.86)',
    highlightColor: getContrastRatio(GOLD, bgLuminance) >= READABLE ? GOLD : '#ffffff',
  }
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
