import { Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native'

export interface PressProps extends Omit<PressableProps, 'style'> {
  style?: StyleProp<ViewStyle>
}

/** What a finger presses: dimmed while it is pressed, faint while it is disabled. */
export function Press({ style, disabled, ...props }: PressProps) {
  return (
    <Pressable
      accessibilityRole="button"
      {...props}
      disabled={disabled}
      style={({ pressed }) => [style, pressed && PRESSED, disabled && DISABLED]}
    />
  )
}

const PRESSED = { opacity: 0.6 }
const DISABLED = { opacity: 0.4 }
