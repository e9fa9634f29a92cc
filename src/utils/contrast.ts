import { hexToRgb, type Rgb } from './colors'

const RGB_TEXT = /^rgba?\(\s*([\d.]+)\s*,\s*([\d.]+)\s*,\s*([\d.]+)/i

/** Reads "#abc", "#aabbcc", "rgb(…)" and "rgba(…)", the last without its alpha. */
export function parseColorRgb(text: string): Rgb | null {
  const color = text.trim()
  if (color.startsWith('#')) return hexToRgb(color)
  const channels = RGB_TEXT.exec(color)
  if (!channels) return null
  const [r = 0, g = 0, b = 0] = channels.slice(1).map(Number)
  return { r, g, b }
}

const linear = (channel: number): number => {
  const share = channel / 255
  return share <= 0.03928 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
}

/** The relative luminance of WCAG 2, from 0 to 1; 0 for what is no colour. */
export function getRelativeLuminance(color: string): number {
  const { r, g, b } = parseColorRgb(color) ?? { r: 0, g: 0, b: 0 }
  return 0.2126 * linear(r) + 0.7152 * linear(g) + 0.0722 * linear(b)
}

/** From 1 to 21; either side is a colour or its luminance. Small text needs 4.5. */
export function getContrastRatio(a: string | number, b: string | number): number {
  const [darker = 0, lighter = 0] = [a, b]
    .map((side) => (typeof side === 'number' ? side : getRelativeLuminance(side)))
    .sort((one, other) => one - other)
  return (lighter + 0.05) / (darker + 0.05)
}

/** The colour with that alpha; what is no colour stays as it is. */
export function withColorAlpha(color: string, alpha: number): string {
  const rgb = parseColorRgb(color)
  return rgb ? `rgba(${rgb.r}, ${rgb.g}, ${rgb.b}, ${alpha})` : color
}
