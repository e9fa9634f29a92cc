import type { ReactNode } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { Press, type PressProps } from '@/kit/Press'

interface DoorProps {
  /** Missing while there is no screen behind it. */
  open?: () => void
  accessibilityLabel?: string
  hitSlop?: PressProps['hitSlop']
  style?: StyleProp<ViewStyle>
  testID: string
  children: ReactNode
}

/** A part of the page that leads somewhere, or is only looked at until it does. */
export function Door({ open, accessibilityLabel, ...props }: DoorProps) {
  if (!open) return <View {...props} />
  return <Press {...props} onPress={open} accessibilityLabel={accessibilityLabel} />
}
