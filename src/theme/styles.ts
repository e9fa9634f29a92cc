import { createContext, useContext } from 'react'
import { type ImageStyle, StyleSheet, type TextStyle, type ViewStyle } from 'react-native'
import { NmTheme, type Theme } from './theme'

export const ThemeContext = createContext<Theme>(NmTheme)

export const useTheme = (): Theme => useContext(ThemeContext)

export type Named<T> = { [K in keyof T]: ViewStyle | TextStyle | ImageStyle }

/**
 * How every style sheet is made: from theme roles, with lengths in points; `scale` gives those that
 * follow the window's width. Answers a hook that gives the sheet of the theme on screen.
 */
export function createStyles<T extends Named<T>>(build: (theme: Theme) => T & Named<unknown>) {
  const sheets = new WeakMap<Theme, T>()
  const sheetOf = (theme: Theme): T => {
    let sheet = sheets.get(theme)
    if (!sheet) {
      sheet = StyleSheet.create(build(theme)) as T
      sheets.set(theme, sheet)
    }
    return sheet
  }
  return (): T => sheetOf(useTheme())
}
