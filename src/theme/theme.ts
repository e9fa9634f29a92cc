import { darkColors, lightColors, type ThemeColors } from './colors'
import { createFonts, FIRST_FACTOR, type FontSettings, type Fonts } from './fonts'

export interface Theme {
  dark: boolean
  colors: ThemeColors
  fonts: Fonts
  /** What the fonts were made from. */
  font: FontSettings
}

const PLAIN_FONT: FontSettings = { fontScale: 1, fontFamily: '', factor: FIRST_FACTOR }

const themes = new Map<string, Theme>()

/** The same object for the same looks, so that styles made from it can be kept. */
function themeOf(dark: boolean, font: FontSettings): Theme {
  const key = `${dark}/${font.fontScale}/${font.fontFamily}/${font.factor}`
  let theme = themes.get(key)
  if (!theme) {
    theme = { dark, colors: dark ? darkColors : lightColors, fonts: createFonts(font), font }
    themes.set(key, theme)
  }
  return theme
}

export const NmTheme = themeOf(false, PLAIN_FONT)

/** The theme for the user's choice: 0 light, 1 dark, 2 as the system, anything else light. */
export function getTheme(
  appearanceMode: number | undefined,
  systemScheme: string | null | undefined,
  font: FontSettings = PLAIN_FONT,
): Theme {
  const dark = appearanceMode === 1 || (appearanceMode === 2 && systemScheme === 'dark')
  return themeOf(dark, font)
}

/** For pages that are white whatever the user has chosen. */
export const inLight = (theme: Theme): Theme => (theme.dark ? themeOf(false, theme.font) : theme)

/** For what keeps its size in a window that changes. */
export const withFirstLetters = (theme: Theme): Theme =>
  themeOf(theme.dark, { ...theme.font, factor: FIRST_FACTOR })
