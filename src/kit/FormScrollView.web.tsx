import { ScrollView, type ScrollViewProps, View } from 'react-native'
import Animated, { useAnimatedStyle } from 'react-native-reanimated'
import { useKeyboardHeight } from './overlays/useKeyboardHeight'

/** Browsers bring the field into view by themselves; what lies below it needs room to be reached. */
export function FormScrollView({ contentContainerStyle, children, ...props }: ScrollViewProps) {
  const keyboard = useKeyboardHeight()
  const room = useAnimatedStyle(() => ({ height: keyboard.get() }))
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      {...props}
      contentContainerStyle={{ flexGrow: 1 }}
    >
      <View style={[{ flexGrow: 1 }, contentContainerStyle]}>{children}</View>
      <Animated.View style={room} />
    </ScrollView>
  )
}
