/*
 * Gathers the colours that the charts draw with, from the widget settings of the user and the
 * theme of the app. The hook reads both and works out the palette anew at each render, so a change
 * of either reaches the charts.
 */
import { useAtomValue } from 'jotai'
import { COMMON } from '@/constants/common'
import { widgetConfigAtom } from '@/state/statistics'
import { useTheme } from '@/theme/styles'
import { themeDefault, typeColorOf } from '@/theme/type-colors'
import type { TypeKey } from '@/types/item'
import {
  getThemeColorsForSurface,
  LIGHT_SURFACE_DEFAULT_THEME_COLORS,
} from '@/views/statistics/widget-look'

interface ChartColors {
  /** Of each item type, as the user chose them for the widgets. */
  types: Record<TypeKey, string>
  accent: string
  /** Behind the charts. */
  card: string
}

/**
 * In the dark theme the colour passed in is ignored.
 */
export const cardColor = (dark: boolean, card: string): string => (dark ? '#141418' : card)

export function useChartColors(): ChartColors {
  const { theme } = useAtomValue(widgetConfigAtom)
  const { dark, colors } = useTheme()
  const usual = dark ? themeDefault.default.data : LIGHT_SURFACE_DEFAULT_THEME_COLORS
  const chosen = getThemeColorsForSurface(theme, { lightSurface: !dark })
  // The place of a type in COMMON.TABS picks its colour, so reordering the tabs would recolour the
  // types.
  const colorOf = (key: TypeKey): string => typeColorOf(COMMON.TABS.indexOf(key), chosen, usual)
  return {
    types: {
      book: colorOf('book'),
      movie: colorOf('movie'),
      sound: colorOf('sound'),
      show: colorOf('show'),
      entertainment: colorOf('entertainment'),
    },
    accent: dark ? '#E5C38B' : '#3F618F',
    card: cardColor(dark, colors.card),
  }
}
