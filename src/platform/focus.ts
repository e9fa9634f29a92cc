import { AccessibilityInfo, Keyboard, type View } from 'react-native'

/** What has the keyboard's focus. Phones have nothing to give it back to. */
export type FocusTarget = null

/** Called before an overlay opens, which the keyboard on the screen would cover. */
export function leaveFocus(): FocusTarget {
  Keyboard.dismiss()
  return null
}

export function giveFocus(_target: FocusTarget): void {}

/** Leads the screen reader into an overlay, and the keys of a real keyboard, until it is let go. */
export function keepFocusIn(area: View, _close: () => void): () => void {
  AccessibilityInfo.sendAccessibilityEvent(area, 'focus')
  return () => {}
}
