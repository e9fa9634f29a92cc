/*
 * Lets a value be picked on a gradient track by dragging, tapping, or the steps that `useSlider`
 * passes on. All these ways end in `choose`, which limits and rounds the number and reports it
 * only if it differs. The value itself belongs to the owner: the knob moves when a new `value`
 * comes in, and only the measured width is kept here.
 */
import { useRef, useState } from 'react'
import { View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import { Gradient } from '@/components/Gradient'
import { Text } from '@/components/Text'
import { useSlider } from '@/components/useSlider'
import { createStyles } from '@/theme/styles'
import { clamp } from '@/utils/numbers'

/**
 * The knob's diameter. Its centre can travel the track's width less this much.
 */
const KNOB = 28

/**
 * Steps in units of the value. The infinite ones rely on the clamp in `choose`, which turns them
 * into 0 and `max`.
 */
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
  unit: string
  /**
   * May be a fraction: the text shows it rounded, while the knob stands at the exact place.
   */
  value: number
  max: number
  onChange: (value: number) => void
  /** The track's colours from 0 to the greatest value. */
  track: readonly string[]
  /** The knob's. */
  color: string
  testID: string
}

/** A slider over a colour gradient, from 0 to `max` in whole steps. */
export function ColorSlider({ label, unit, value, max, onChange, track, color, testID }: Props) {
  const styles = useStyles()
  const view = useRef<View>(null)
  const [width, setWidth] = useState(0)

  // With a `max` of 360, a step of 10 from 355 gives 365 and is reported as 360; the next one
  // reports nothing.
  const choose = (next: number) => {
    const step = Math.round(clamp(next, 0, max))
    if (step !== value) onChange(step)
  }
  // The knob's centre runs from 14 to `width - 14`. On a track 328 wide with a `max` of 360, x =
  // 164 gives 150 / 300 * 360 = 180. Touches beyond the ends are clamped, and before the first
  // layout, when the width is 0, they are ignored.
  const point = ({ x }: { x: number }) => {
    if (width > KNOB) choose(((x - KNOB / 2) / (width - KNOB)) * max)
  }

  const shown = Math.round(value)
  const slider = useSlider({
    area: view,
    keys: KEY_STEPS,
    swipe: max / 20,
    moveBy: (steps) => choose(value + steps),
    label,
    max,
    value: shown,
    text: shown + unit,
  })

  // A finger that moves up or down scrolls the sheet around it.
  const pan = Gesture.Pan()
    .runOnJS(true)
    .activeOffsetX([-3, 3])
    .failOffsetY([-12, 12])
    .onStart(point)
    .onUpdate(point)
  // Both gestures run on the JS thread because `point` reads React state and calls `onChange`. In
  // the race below, the first to become active cancels the other, so a drag does not also end as a
  // tap.
  const tap = Gesture.Tap().runOnJS(true).onEnd(point)

  // The knob's `left` undoes the sum in `point`: 180 of 360 on a width of 328 gives 150, which
  // puts its centre at 164.
  return (
    <View>
      <View style={styles.names}>
        <Text style={styles.name}>{label}</Text>
        <Text style={styles.name}>
          {shown}
          {unit}
        </Text>
      </View>
      <GestureDetector gesture={Gesture.Race(pan, tap)} touchAction="pan-y">
        <View
          {...slider}
          ref={view}
          style={styles.slider}
          onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
          testID={testID}
        >
          <Gradient colors={track} style={styles.track} />
          {width > 0 && (
            <View
              style={[
                styles.knob,
                { backgroundColor: color, left: ((width - KNOB) * value) / max },
              ]}
            />
          )}
        </View>
      </GestureDetector>
    </View>
  )
}

/**
 * The touch area is 44 high around a track of 16. The knob has no `top`, so `justifyContent`
 * centres it too.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  names: { flexDirection: 'row', justifyContent: 'space-between' },
  name: { ...fonts.body, color: colors.quietText },
  slider: { height: 44, justifyContent: 'center', borderRadius: 8 },
  track: {
    height: 16,
    borderRadius: 8,
    borderWidth: 1,
    borderColor: colors.entryLine,
  },
  knob: {
    position: 'absolute',
    width: KNOB,
    height: KNOB,
    borderRadius: KNOB / 2,
    borderWidth: 3,
    borderColor: '#fff',
    boxShadow: '0 1px 5px rgba(0,0,0,0.35)',
  },
}))
