import type { TextStyle } from 'react-native'
import { device } from '@/platform/device'
import { styleFamily } from '@/platform/font-family'

export interface FontSettings {
  /** 0.8 to 1.2 */
  fontScale: number
  /** The family that the user chose; empty for the platform's own. */
  fontFamily: string
  /** Of the window, see `letterFactor`; without it that of the window in which the app began. */
  factor?: number
}

export type FontRole =
  'label' | 'content' | 'body' | 'subtitle' | 'title' | 'h4' | 'h3' | 'h2' | 'h1'

export type FontFace = 'face' | 'faceBold' | 'faceMedium'

const BASE_SIZES: Record<FontRole, number> = {
  label: 9,
  content: 11,
  body: 12,
  subtitle: 14,
  title: 15,
  h4: 17,
  h3: 19,
  h2: 21,
  h1: 25,
}

const NARROW_WINDOW = 375

/** A tablet's letters are larger, in a narrow window they are smaller. */
export function letterFactor(windowWidth: number): number {
  if (windowWidth >= device.tabletWidth) return 1.28
  return windowWidth < NARROW_WINDOW ? 0.8 : 1
}

export const FIRST_FACTOR = letterFactor(device.windowWidth)

const familyStyle = (family: string): TextStyle => {
  if (!family) return {}
  const fontFamily = styleFamily(family)
  return device.os === 'android' ? { fontFamily, includeFontPadding: false } : { fontFamily }
}

/** A role's sizes are always known. */
type RoleStyle = TextStyle & { fontSize: number; lineHeight: number }

export type Fonts = Record<FontRole, RoleStyle> & Record<FontFace, TextStyle>

export function createFonts({ fontScale, fontFamily, factor = FIRST_FACTOR }: FontSettings): Fonts {
  const family = familyStyle(fontFamily)
  const role = (name: FontRole): RoleStyle => {
    // Stored settings may hold 0 for a size that was never chosen.
    const fontSize = Math.round(BASE_SIZES[name] * (fontScale || 1) * factor)
    return { fontSize, lineHeight: fontSize * (name === 'label' ? 1 : 1.2), ...family }
  }
  return {
    label: role('label'),
    content: role('content'),
    body: role('body'),
    subtitle: role('subtitle'),
    title: role('title'),
    h4: role('h4'),
    h3: role('h3'),
    h2: role('h2'),
    h1: role('h1'),
    face: family,
    faceBold: { ...family, fontWeight: 'bold' },
    faceMedium: { ...family, fontWeight: '500' },
  }
}
