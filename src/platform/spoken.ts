import { AccessibilityInfo } from 'react-native'

/**
 * For a view that holds a part of the page. Phones know no landmarks, and Android's screen reader
 * would take one with a name for a single text.
 */
export const landmark = (_role: 'main' | 'navigation', _name?: string): object => ({})

/** For a button that turns something on and off. */
export const pressed = (on: boolean | undefined): object => ({ 'aria-selected': on })

/** Tells that a button takes no press for now; phones know it already. */
export const tellDisabled = (_button: unknown): (() => void) | undefined => undefined

const PAUSE_MS = 500
let speaking: ReturnType<typeof setTimeout> | undefined

/** Speaks what can only be seen; of texts that follow each other quickly only the last. */
export function speak(text: string): void {
  clearTimeout(speaking)
  speaking = setTimeout(() => AccessibilityInfo.announceForAccessibility(text), PAUSE_MS)
}
