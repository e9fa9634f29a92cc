import type { TextStyle } from 'react-native'
import { device } from '@/platform/device'
import { styleFamily } from '@/platform/font-family'

export interface FontSettings {
  /** 0.8 to 1.2 */
  fontScale: number
  /** The family that the user chose; empty for the platform's own. */
  fontFamily: string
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
const deviceFactor = device.isPad ? 1.28 : device.windowWidth < NARROW_WINDOW ? 0.8 : 1

const familyStyle = (family: string): TextStyle => {
  if (!family) return {}
  const fontFamily = styleFamily(family)
  return device.os === 'android' ? { fontFamily, includeFontPadding: false } : { fontFamily }
}

/** A role's sizes are always known. */
type RoleStyle = TextStyle & { fontSize: number; lineHeight: number }

export type Fonts = Record<FontRole, RoleStyle> & Record<FontFace, TextStyle>

export function createFonts({ fontScale, fontFamily }: FontSettings): Fonts {
  const family = familyStyle(fontFamily)
  const role = (name: FontRole): RoleStyle => {
    // Stored settings may hold 0 for a size that was never chosen.
    const fontSize = Math.round(BASE_SIZES[name] * (fontScale || 1) * deviceFactor)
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
