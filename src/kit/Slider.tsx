import { type ReactNode, useRef, useState } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import { createStyles } from '@/theme/styles'
import { clamp } from '@/utils/numbers'
import { useSlider } from './useSlider'

const KNOB = 28

const KEY_STEPS: Record<string, number> = {
  ArrowLeft: -1,
  ArrowDown: -1,
  ArrowRight: 1,
  ArrowUp: 1,
  PageDown: -10,
  PageUp: 10,
  Home: Number.NEGATIVE_INFINITY,
  End: Number.POSITIVE_INFINITY,
}

interface Props {
  label: string
  /** The value as it is spoken. */
  text: string
  value: number
  max: number
  onChange: (value: number) => void
  /** What one swipe of a screen reader moves; 1 by default. */
  swipe?: number
  style?: StyleProp<ViewStyle>
  knobStyle?: StyleProp<ViewStyle>
  /** The track. */
  children: ReactNode
  testID: string
}

/** A knob over a track, moved from 0 to `max` in whole steps. */
export function Slider({
  label,
  text,
  value,
  max,
  onChange,
  swipe,
  style,
  knobStyle,
  children,
  testID,
}: Props) {
  const styles = useStyles()
  const view = useRef<View>(null)
  const [width, setWidth] = useState(0)

  const choose = (next: number) => {
    const step = Math.round(clamp(next, 0, max))
    if (step !== value) onChange(step)
  }
  const point = ({ x }: { x: number }) => {
    if (width > KNOB) choose(((x - KNOB / 2) / (width - KNOB)) * max)
  }

  const slider = useSlider({
    area: view,
    keys: KEY_STEPS,
    swipe,
    moveBy: (steps) => choose(value + steps),
    label,
    max,
    value: Math.round(value),
    text,
  })

  // A finger that moves up or down scrolls the page around it.
  const pan = Gesture.Pan()
    .runOnJS(true)
    .activeOffsetX([-3, 3])
    .failOffsetY([-12, 12])
    .onStart(point)
    .onUpdate(point)
  const tap = Gesture.Tap().runOnJS(true).onEnd(point)

  return (
    <GestureDetector gesture={Gesture.Race(pan, tap)} touchAction="pan-y">
      <View
        {...slider}
        ref={view}
        style={[styles.slider, style]}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        testID={testID}
      >
        {children}
        {width > 0 && (
          <View style={[styles.knob, { left: ((width - KNOB) * value) / max }, knobStyle]} />
        )}
      </View>
    </GestureDetector>
  )
}

const useStyles = createStyles(({ colors }) => ({
  slider: { height: 44, justifyContent: 'center', borderRadius: 8 },
  knob: {
    position: 'absolute',
    width: KNOB,
    height: KNOB,
    borderRadius: KNOB / 2,
    borderWidth: 3,
    borderColor: '#fff',
    backgroundColor: colors.brand,
    boxShadow: '0 1px 5px rgba(0,0,0,0.35)',
  },
}))
