import { type ColorTriple, themeDefault } from '@/theme/type-colors'
import { hexToRgbArray, isValidRgbArray, rgbArrayToHex } from '@/utils/colors'
import { bgDefault } from '@/views/statistics/widget-look'
import type { LookSections } from './look-sections'

/** What has colours of the user's own: the background two or three, the theme one for each type. */
export type Colored = 'bg' | 'theme'

const NEEDED = { bg: 2, theme: 5 }
const USUAL = { bg: bgDefault.default.data, theme: themeDefault.default.data }

const areColors = (data: unknown, type: Colored): data is readonly ColorTriple[] =>
  Array.isArray(data) &&
  data.length >= NEEDED[type] &&
  data.slice(0, NEEDED[type]).every(isValidRgbArray)

export const hasValidWidgetCustomColors = <T extends Colored>(
  section: LookSections[T],
  type: T,
): boolean => areColors(section.data.custom, type)

/** The colours to begin with, as #RRGGBB: the user's own, else the chosen ones, else the usual ones. */
export function resolveInitialWidgetHexSlots<T extends Colored>(
  { selected, data }: LookSections[T],
  type: T,
): string[] {
  const choices: Partial<Record<string, unknown>> = data
  const colors = [data.custom, choices[selected], USUAL[type]].find((each) => areColors(each, type))
  const length = USUAL[type].length
  // Only a background's third colour may be missing.
  return Array.from({ length }, (_, slot) => rgbArrayToHex(colors?.[slot]) ?? '')
}

/** Null while one is missing that is needed. An empty colour stands for a third one left out. */
export function convertWidgetHexSlotsToRgb(
  slots: readonly string[],
  type: Colored,
): ColorTriple[] | null {
  const colors = slots.map((hex) => hexToRgbArray(hex) ?? [])
  return areColors(colors, type) ? [...colors] : null
}
