import { AccessibilityInfo, Keyboard, type View } from 'react-native'
import { device } from './device'

/** Where a screen reader was. */
export type FocusTarget = View | null

let used: FocusTarget = null

/** Phones do not tell where a screen reader is; it was last where something was pressed. */
export function noteUse(control: FocusTarget): void {
  used = control
}

/** Called before an overlay opens, which the keyboard on the screen would cover. */
export function leaveFocus(): FocusTarget {
  Keyboard.dismiss()
  return used
}

export function giveFocus(target: FocusTarget): void {
  if (!target) return
  used = target
  AccessibilityInfo.sendAccessibilityEvent(target, 'focus')
}

/** Leads the screen reader into an overlay, and the keys of a real keyboard, until it is let go. */
export function keepFocusIn(area: View, _close: () => void): () => void {
  AccessibilityInfo.sendAccessibilityEvent(area, 'focus')
  return () => {}
}

const ARRIVAL_MS = 300

const places = new WeakMap<View, FocusTarget>()

/**
 * Says the title of a screen that has opened, and returns to where the screen reader was in one that
 * was covered, until the answer is called. iOS leads its screen reader by itself.
 */
export function enterScreen(screen: View, title: () => string): () => void {
  if (device.os !== 'android') return () => {}
  const timer = setTimeout(() => {
    const place = places.get(screen)
    if (place) giveFocus(place)
    else if (title()) AccessibilityInfo.announceForAccessibility(title())
  }, ARRIVAL_MS)
  return () => {
    clearTimeout(timer)
    places.set(screen, used)
  }
}
