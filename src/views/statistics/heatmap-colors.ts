import { type ColorTriple, convertColor, getDefaultColors, themeDefault } from '@/theme/type-colors'
import { isValidRgbArray } from '@/utils/colors'
import type { HeatmapCell } from './heatmap'
import { type DotTheme, isColorList } from './widget-look'

/** Stored colours, each checked by itself; what is none has the preset's. */
function fill(
  data: readonly ColorTriple[],
  preset: 'default' | 'gitHub' = 'default',
): readonly ColorTriple[] {
  const colors = getDefaultColors(data, preset)
  return themeDefault[preset].data.map((usual, i) => {
    const color = colors[i]
    return color && isValidRgbArray(color) ? color.map(Math.round) : usual
  })
}

/** The colours of the item types in heat maps, in the app and on the home screen. */
export function resolveDotThemeColors(theme: DotTheme): readonly ColorTriple[] {
  if (!theme) return themeDefault.default.data
  if (isColorList(theme)) return fill(theme)
  if (theme.selected === 'gitHub') return fill(theme.data, 'gitHub')
  return theme.selected === 'custom' ? fill(theme.data) : themeDefault.default.data
}

export interface HeatmapColors {
  themeColors: readonly ColorTriple[]
  emptyPast: string
  emptyFuture: string
  emptyFutureBorder: string
}

const EMPTY_ON_DARK = {
  emptyPast: 'rgba(255, 255, 255, 0.13)',
  emptyFuture: 'rgba(255, 255, 255, 0.06)',
  emptyFutureBorder: 'rgba(255, 255, 255, 0.22)',
}
const EMPTY_ON_LIGHT = {
  emptyPast: 'rgba(0, 0, 0, 0.1)',
  emptyFuture: 'rgba(0, 0, 0, 0.04)',
  emptyFutureBorder: 'rgba(0, 0, 0, 0.16)',
}

export const resolveHeatmapColors = (theme: DotTheme, isLightBg = false): HeatmapColors => ({
  themeColors: resolveDotThemeColors(theme),
  ...(isLightBg ? EMPTY_ON_LIGHT : EMPTY_ON_DARK),
})

/** The colours of a day: several make a gradient from corner to corner. */
export function getHeatmapCellFill(
  { level, typeMask, isFuture }: Pick<HeatmapCell, 'level' | 'typeMask' | 'isFuture'>,
  { themeColors, emptyPast, emptyFuture }: HeatmapColors,
): string[] {
  if (level === 0) return [isFuture ? emptyFuture : emptyPast]
  const active = themeColors.filter((_, type) => typeMask & (1 << type))
  // Notes about works that are gone have no type.
  return (active.length > 0 ? active : themeColors.slice(0, 1)).map(convertColor)
}
