import { setBackgroundColorAsync } from 'expo-system-ui'

/** Tells the surroundings of the app how it looks: here the window that shows before and behind it. */
export function dressPage(_language: string, background: string, _dark: boolean): void {
  // It shows for a moment only: while the app starts, turns, or makes room for the keyboard.
  setBackgroundColorAsync(background).catch((error: unknown) => {
    console.warn('[window]:', error)
  })
}
