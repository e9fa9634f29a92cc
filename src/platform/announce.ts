import { AccessibilityInfo } from 'react-native'
import { device } from './device'

/** Speaks a text that has just appeared; everywhere but on iOS its live region does it alone. */
export function announce(text: string): void {
  if (device.os === 'ios') AccessibilityInfo.announceForAccessibility(text)
}
