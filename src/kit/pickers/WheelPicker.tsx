/*
 * Shows options as rows of a strip that slides behind a fixed band. `useWheel` supplies the offset
 * in points, the gesture and `turnBy`; the row it chooses goes through `choose` to the owner,
 * whose new `value` comes back as the index. Only rows near the middle are rendered, and a
 * reaction to the offset moves that window, so React need not render for each frame. `useSlider`
 * adds the keys and the spoken label.
 */
import { useRef, useState } from 'react'
import { View } from 'react-native'
import { GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedReaction, useAnimatedStyle } from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { useSlider } from '@/kit/useSlider'
import { createStyles } from '@/theme/styles'
import { useWheel } from './useWheel'
import { useWheelHeight } from './useWheelHeight'
import { WheelRow } from './WheelRow'
import { ROW_HEIGHT } from './wheel'

interface WheelOption<T> {
  value: T
  label: string
}

interface Props<T> {
  options: readonly WheelOption<T>[]
  value: T
  /** Called as soon as it is clear where the wheel will stop. */
  onChange: (value: T) => void
  /** What a screen reader calls the wheel. */
  accessibilityLabel: string
  testID?: string
}

/** Rows are drawn this far around the middle, which moves in strides. */
const DRAWN_AROUND = 8
/**
 * The window's middle is a multiple of this, at most two rows from the true one, which leaves six
 * rows drawn on either side.
 */
const STRIDE = 4

/**
 * Steps in rows. Home and End are infinite, so the table need not know how many options there are.
 */
const KEY_STEPS: Record<string, number> = {
  ArrowUp: -1,
  ArrowDown: 1,
  PageUp: -5,
  PageDown: 5,
  Home: Number.NEGATIVE_INFINITY,
  End: Number.POSITIVE_INFINITY,
}

/** A wheel that spins under the finger and stops at one of its options. */
export function WheelPicker<T extends string | number>({
  options,
  value,
  onChange,
  accessibilityLabel,
  testID,
}: Props<T>) {
  const styles = useStyles()
  const area = useRef<View>(null)
  const height = useWheelHeight()
  const top = (height - ROW_HEIGHT) / 2
  const last = options.length - 1
  // A value that is not among the options gives -1, which becomes the first row.
  const index = Math.max(
    0,
    options.findIndex((option) => option.value === value),
  )
  const [middle, setMiddle] = useState(index)
  // Endless until the layout is known, so labels start in their largest font.
  const [width, setWidth] = useState(Number.POSITIVE_INFINITY)

  const choose = (row: number) => {
    const option = options[row]
    // Coming to rest on the current option, or on a row without one, tells the owner nothing.
    if (option && option.value !== value) onChange(option.value)
  }
  const { offset, gesture, turnBy } = useWheel({ area, index, last, middle: top, choose })
  const slider = useSlider({
    area,
    keys: KEY_STEPS,
    moveBy: turnBy,
    label: accessibilityLabel,
    max: last,
    value: index,
    text: options[index]?.label,
  })

  // At row 13 this gives 12, at row 14 it gives 16; state is set only when the result changes.
  useAnimatedReaction(
    () => Math.round(offset.get() / ROW_HEIGHT / STRIDE) * STRIDE,
    (now, before) => {
      if (now !== before) scheduleOnRN(setMiddle, now)
    },
  )
  // Row n lies at n times the row height, so it is in the band when the offset is just that.
  const turned = useAnimatedStyle(() => ({ transform: [{ translateY: top - offset.get() }] }))
  // With 12 in the middle, rows 4 to 20 are drawn; with 4, rows 0 to 12.
  const first = Math.max(0, middle - DRAWN_AROUND)
  return (
    <GestureDetector gesture={gesture}>
      <View
        {...slider}
        ref={area}
        style={[styles.wheel, { minHeight: height, maxHeight: height }]}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        testID={testID}
      >
        <View style={[styles.band, { top }]} />
        <Animated.View style={turned}>
          {options.slice(first, middle + DRAWN_AROUND + 1).map((option, i) => (
            <WheelRow
              key={option.value}
              row={first + i}
              label={option.label}
              width={width}
              offset={offset}
            />
          ))}
        </Animated.View>
      </View>
    </GestureDetector>
  )
}

const useStyles = createStyles(({ colors }) => ({
  wheel: { flex: 1, overflow: 'hidden', borderRadius: 8, cursor: 'pointer' },
  band: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: ROW_HEIGHT,
    borderRadius: 8,
    backgroundColor: colors.entryInner,
  },
}))
