/**
 * Reads colours written in hexadecimal and turns them into channels, channel arrays or hue,
 * saturation and value, and writes channels back as upper-case text. The readers go through
 * normalizeHexColor, so what it turns down comes out of each of them as null. The writers meet in
 * rgbToHex, where each channel is rounded and clamped. No state is kept between calls.
 */
export interface Rgb {
  r: number
  g: number
  b: number
}

/** Hue from 0 to below 360, saturation and value from 0 to 100, all with their fractions. */
export interface Hsv {
  h: number
  s: number
  v: number
}

export type RgbArray = [r: number, g: number, b: number]

export const DEFAULT_HEX_COLOR = '#FF3B30'

/** The colour as upper-case #RRGGBB; takes 3 or 6 digits, with or without the "#". */
export function normalizeHexColor(value: unknown): string | null {
  if (typeof value !== 'string') return null
  // Anchored at both ends, so that 4 or 5 digits fail instead of being cut down to 3.
  const digits = /^#?([0-9a-f]{3}|[0-9a-f]{6})$/i.exec(value.trim())?.[1]
  if (!digits) return null
  // "$&" is the matched digit, so "abc" becomes "aabbcc".
  const full = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits
  return `#${full.toUpperCase()}`
}

export function hexToRgb(hex: unknown): Rgb | null {
  const color = normalizeHexColor(hex)
  if (!color) return null
  const bits = Number.parseInt(color.slice(1), 16)
  // #FF3B30 gives 255, 59 and 48: each shift brings one byte to the low end, and the mask drops
  // what lies above it.
  return { r: bits >> 16, g: (bits >> 8) & 255, b: bits & 255 }
}

export function hexToRgbArray(hex: unknown): RgbArray | null {
  const rgb = hexToRgb(hex)
  return rgb && [rgb.r, rgb.g, rgb.b]
}

/**
 * 300 gives "ff", -3 gives "00", and the padding keeps 10 at two digits, "0a".
 */
const hexByte = (channel: number): string =>
  Math.min(255, Math.max(0, Math.round(channel)))
    .toString(16)
    .padStart(2, '0')

export const rgbToHex = (r: number, g: number, b: number): string =>
  `#${hexByte(r)}${hexByte(g)}${hexByte(b)}`.toUpperCase()

function isChannel(value: unknown): boolean {
  // Number('') is 0, so a blank text would otherwise pass as a channel.
  if (typeof value === 'string' && value.trim() === '') return false
  if (typeof value !== 'number' && typeof value !== 'string') return false
  const channel = Number(value)
  // A text that is no number becomes NaN, which fails both comparisons.
  return channel >= 0 && channel <= 255
}

/** Three channels from 0 to 255; stored ones may be texts. */
export const isValidRgbArray = (value: unknown): value is [unknown, unknown, unknown] =>
  Array.isArray(value) && value.length === 3 && value.every(isChannel)

export function rgbArrayToHex(value: unknown): string | null {
  if (!isValidRgbArray(value)) return null
  const [r, g, b] = value
  return rgbToHex(Number(r), Number(g), Number(b))
}

function rgbToHsv(r: number, g: number, b: number): Hsv {
  const max = Math.max(r, g, b)
  const range = max - Math.min(r, g, b)
  const s = max === 0 ? 0 : (range / max) * 100
  const v = (max / 255) * 100
  if (range === 0) return { h: 0, s, v }
  let sixth = 4 + (r - g) / range
  // The 6 keeps the hue from going negative when blue exceeds green. For 255, 59, 48 it is 11 /
  // 207 = 0.053 sixths, or about 3.2 degrees.
  if (max === r) sixth = (6 + (g - b) / range) % 6
  else if (max === g) sixth = 2 + (b - r) / range
  return { h: sixth * 60, s, v }
}

export function hexToHsv(hex: unknown): Hsv | null {
  const rgb = hexToRgb(hex)
  return rgb && rgbToHsv(rgb.r, rgb.g, rgb.b)
}

export function hsvToRgb(h: number, s: number, v: number): Rgb {
  // The second remainder brings negative hues into the circle: -30 becomes 330, and 360 becomes 0.
  const hue = ((h % 360) + 360) % 360
  const into = hue % 60
  // Divided only at the end, so that whole numbers give exact halves, which are rounded up.
  const channel = (away: number) => Math.round((255 * v * (6000 - s * away)) / 600000)
  // At hue 90 with s and v at 100, top is 255, low is 0, and falling and rising are both 127.5,
  // rounded to 128: the second row gives 128, 255, 0.
  const top = channel(0)
  const low = channel(60)
  const falling = channel(into)
  const rising = channel(60 - into)
  const sixths: [number, number, number][] = [
    [top, rising, low],
    [falling, top, low],
    [low, top, rising],
    [low, falling, top],
    [rising, low, top],
    [top, low, falling],
  ]
  // A hue of NaN finds no row and is drawn as hue 0 would be.
  const [r, g, b] = sixths[Math.floor(hue / 60)] ?? [top, low, low]
  return { r, g, b }
}

export function hsvToHex(h: number, s: number, v: number): string {
  const { r, g, b } = hsvToRgb(h, s, v)
  return rgbToHex(r, g, b)
}
