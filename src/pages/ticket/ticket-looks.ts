import { DEFAULT_HEX_COLOR, hexToHsv, hsvToHex, normalizeHexColor } from '@/utils/colors'
import { getRelativeLuminance } from '@/utils/contrast'

/** Each main colour with the lighter one from which its gradient begins. */
const bgLightColors: Readonly<Record<string, string>> = {
  '#FF3B30': '#FF6B6B',
  '#FF5E3A': '#FF8A8A',
  '#FF9500': '#FFB74D',
  '#007AFF': '#4DABFF',
  '#34C759': '#6EDF8A',
}

/** In the order in which the form offers them. */
export const bgColors = Object.keys(bgLightColors)

export const DEFAULT_BG_COLOR = DEFAULT_HEX_COLOR

const lightPartner = (color: string): string | undefined =>
  Object.hasOwn(bgLightColors, color) ? bgLightColors[color] : undefined

export const isPresetColor = (color: unknown): boolean =>
  lightPartner(normalizeHexColor(color) ?? '') !== undefined

/** The saturation and the brightness of the colour that goes with a background of one's own. */
function partnerOf(s: number, v: number): [s: number, v: number] {
  if (v >= 92 && s <= 15) return [s < 1 ? 0 : Math.min(28, s + 8), Math.max(82, v - 10)]
  if (v <= 25) return [0.85 * s, v + 20]
  return [0.72 * s, Math.min(100, Math.max(v + 10, v + 0.32 * (100 - v)))]
}

/** The gradient of a stub, from its top left corner to the one at the bottom right. */
export function getTicketGradientColors(value: unknown): [start: string, end: string] {
  const color = normalizeHexColor(value) ?? DEFAULT_BG_COLOR
  const light = lightPartner(color)
  if (light) return [light, color]
  const { h, s, v } = hexToHsv(color) ?? { h: 0, s: 0, v: 0 }
  return [hsvToHex(h, ...partnerOf(s, v)), color]
}

/** The colours of what is printed on a stub. */
export interface TicketTextPalette {
  mode: 'preset' | 'cover' | 'dark' | 'light'
  titleColor: string
  cinemaTagBg: string
  /** "transparent": no border at all. */
  cinemaTagBorderColor: string
  cinemaTextColor: string
  movieTypeColor: string
  timeTagBg: string
  timeTagTextColor: string
  seatLabelColor: string
  seatLabelOpacity: number
  seatValueColor: string
  scanIconColor: string
}

const PRESET: TicketTextPalette = {
  mode: 'preset',
  titleColor: '#ffffff',
  cinemaTagBg: 'rgba(255,255,255,0.8)',
  cinemaTagBorderColor: 'transparent',
  cinemaTextColor: '#000',
  movieTypeColor: '#333',
  timeTagBg: 'rgba(0,0,0,0.8)',
  timeTagTextColor: '#ffffff',
  seatLabelColor: '#333',
  seatLabelOpacity: 0.8,
  seatValueColor: '#000',
  scanIconColor: '#333',
}

const COVER: TicketTextPalette = {
  mode: 'cover',
  titleColor: '#FFFFFF',
  cinemaTagBg: 'rgba(255,255,255,0.88)',
  cinemaTagBorderColor: 'transparent',
  cinemaTextColor: '#111111',
  movieTypeColor: 'rgba(255,255,255,0.78)',
  timeTagBg: 'rgba(0,0,0,0.45)',
  timeTagTextColor: '#FFFFFF',
  seatLabelColor: 'rgba(255,255,255,0.78)',
  seatLabelOpacity: 1,
  seatValueColor: '#FFFFFF',
  scanIconColor: '#FFFFFF',
}

const DARK: TicketTextPalette = { ...COVER, mode: 'dark', timeTagBg: 'rgba(255,255,255,0.22)' }

const LIGHT: TicketTextPalette = {
  mode: 'light',
  titleColor: '#111111',
  cinemaTagBg: 'rgba(0,0,0,0.08)',
  cinemaTagBorderColor: 'rgba(0,0,0,0.12)',
  cinemaTextColor: '#111111',
  movieTypeColor: '#333333',
  timeTagBg: 'rgba(0,0,0,0.8)',
  timeTagTextColor: '#ffffff',
  seatLabelColor: '#333333',
  seatLabelOpacity: 0.8,
  seatValueColor: '#000000',
  scanIconColor: '#333333',
}

interface Ground {
  bgType?: 'cover' | 'color'
  bgColor?: unknown
  hasCover?: boolean
}

/** The text colours that can be read on a background. */
export function getTicketTextPalette({
  bgType = 'color',
  bgColor,
  hasCover = false,
}: Ground): TicketTextPalette {
  if (bgType === 'cover' && hasCover) return COVER
  const color = normalizeHexColor(bgColor)
  if (!color || isPresetColor(color)) return PRESET
  const luminance = getRelativeLuminance(color)
  if (luminance < 0.2) return DARK
  return luminance >= 0.55 ? LIGHT : PRESET
}
