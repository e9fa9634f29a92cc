import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, {
  cancelAnimation,
  Easing,
  type SharedValue,
  useAnimatedReaction,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { Text } from '@/components/Text'
import { onDomEvent } from '@/platform/dom-events'
import { createStyles, useTheme } from '@/theme/styles'
import { clamp } from '@/utils/numbers'
import { ROW_HEIGHT, rollOut, stretch, VISIBLE_ROWS } from './wheel'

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

const STEP_MS = 200
/** Rows are drawn this far around the middle, which moves in strides. */
const DRAWN_AROUND = 8
const STRIDE = 4
/** A mouse wheel that has rested this long lets go. */
const WHEEL_PAUSE_MS = 120
const RESTING_MS = 60
const PADDING = 4
const MIDDLE = ((VISIBLE_ROWS - 1) / 2) * ROW_HEIGHT

const KEY_STEPS: Record<string, number> = {
  ArrowUp: -1,
  ArrowDown: 1,
  PageUp: -VISIBLE_ROWS,
  PageDown: VISIBLE_ROWS,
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
  const view = useRef<View>(null)
  const last = options.length - 1
  const index = Math.max(
    0,
    options.findIndex((option) => option.value === value),
  )
  /** How far the wheel has turned, in points, and the row at which it will stop. */
  const offset = useSharedValue(index * ROW_HEIGHT)
  const target = useSharedValue(index)
  const start = useSharedValue(0)
  const caught = useSharedValue(false)
  const movedAt = useSharedValue(0)
  const [middle, setMiddle] = useState(index)
  const [width, setWidth] = useState(Number.POSITIVE_INFINITY)

  const turnTo = (next: number, duration: number) => {
    target.set(next)
    const move = { duration, easing: Easing.out(Easing.cubic) }
    offset.set(
      withTiming(next * ROW_HEIGHT, move, (finished) => {
        if (finished) scheduleOnRN(showValue)
      }),
    )
  }

  const choose = (next: number, duration = STEP_MS) => {
    const row = clamp(next, 0, last)
    turnTo(row, duration)
    const option = options[row]
    if (option && option.value !== value) onChange(option.value)
  }

  /** The wheel stands where its owner wants it, also when the owner refused what was chosen. */
  const alignWithValue = useEffectEvent(() => {
    if (target.get() !== index) turnTo(index, STEP_MS)
  })
  const latestAlign = useRef(() => {})
  const showValue = () => latestAlign.current()
  useEffect(() => {
    latestAlign.current = () => alignWithValue()
  }, [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the wanted row has changed
  useEffect(() => alignWithValue(), [index])

  useAnimatedReaction(
    () => Math.round(offset.get() / ROW_HEIGHT / STRIDE) * STRIDE,
    (now, before) => {
      if (now !== before) scheduleOnRN(setMiddle, now)
    },
  )

  const takeWheel = useEffectEvent((event: WheelEvent) => {
    event.preventDefault()
    cancelAnimation(offset)
    const way = clamp(event.deltaY, -ROW_HEIGHT, ROW_HEIGHT)
    offset.set(clamp(offset.get() + way, 0, last * ROW_HEIGHT))
  })
  const letWheelGo = useEffectEvent(() => choose(Math.round(offset.get() / ROW_HEIGHT)))
  const takeKey = useEffectEvent((event: KeyboardEvent) => {
    const step = KEY_STEPS[event.key]
    if (step === undefined || event.altKey || event.ctrlKey || event.metaKey) return
    event.preventDefault()
    choose(target.get() + step)
  })
  useEffect(() => {
    let pause: ReturnType<typeof setTimeout> | undefined
    const stopWheel = onDomEvent(view.current, 'wheel', (event) => {
      takeWheel(event)
      clearTimeout(pause)
      pause = setTimeout(() => letWheelGo(), WHEEL_PAUSE_MS)
    })
    const stopKeys = onDomEvent(view.current, 'keydown', (event) => takeKey(event))
    return () => {
      clearTimeout(pause)
      stopWheel()
      stopKeys()
    }
  }, [])

  const pan = Gesture.Pan()
    .minDistance(4)
    .onBegin(() => {
      caught.set(Math.abs(offset.get() - target.get() * ROW_HEIGHT) > 1)
      cancelAnimation(offset)
      start.set(offset.get())
    })
    .onUpdate(({ translationY }) => {
      offset.set(stretch(start.get() - translationY, last))
      movedAt.set(Date.now())
    })
    .onEnd(({ velocityY }) => {
      // A browser still tells the speed of a finger that has since been resting.
      const speed = Date.now() - movedAt.get() < RESTING_MS ? -velocityY : 0
      const turn = rollOut(offset.get(), speed, last)
      scheduleOnRN(choose, turn.index, turn.duration)
    })
    .onFinalize((_event, moved) => {
      if (!moved && caught.get()) scheduleOnRN(choose, Math.round(offset.get() / ROW_HEIGHT))
    })
  const tap = Gesture.Tap().onEnd(({ y }) => {
    // A finger on a spinning wheel stops it; only on a resting one does it point at a row.
    if (!caught.get())
      scheduleOnRN(choose, target.get() + Math.round((y - MIDDLE - ROW_HEIGHT / 2) / ROW_HEIGHT))
  })

  const turned = useAnimatedStyle(() => ({ transform: [{ translateY: MIDDLE - offset.get() }] }))
  const first = Math.max(0, middle - DRAWN_AROUND)
  return (
    <GestureDetector gesture={Gesture.Simultaneous(pan, tap)}>
      <View
        ref={view}
        style={styles.wheel}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        tabIndex={0}
        accessible
        role="slider"
        accessibilityLabel={accessibilityLabel}
        aria-valuemin={0}
        aria-valuemax={last}
        aria-valuenow={index}
        aria-valuetext={options[index]?.label}
        accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
        onAccessibilityAction={({ nativeEvent }) =>
          choose(target.get() + (nativeEvent.actionName === 'increment' ? 1 : -1))
        }
        testID={testID}
      >
        <View style={styles.band} />
        <Animated.View style={turned}>
          {options.slice(first, middle + DRAWN_AROUND + 1).map((option, i) => (
            <WheelRow
              key={option.value}
              row={first + i}
              label={option.label}
              room={width - 2 * PADDING}
              offset={offset}
            />
          ))}
        </Animated.View>
      </View>
    </GestureDetector>
  )
}

interface RowProps {
  row: number
  label: string
  /** The width that a label can take. */
  room: number
  offset: SharedValue<number>
}

/** From the best to the last resort: a font, and in how many lines. */
const SIZES = [
  ['h4', 1],
  ['subtitle', 1],
  ['body', 1],
  ['body', 2],
  ['content', 2],
] as const

/** Two Latin letters are about as wide as one Chinese character. */
const widthOf = (label: string): number => label.replace(/[ -~]{2}/g, '-').length

function WheelRow({ row, label, room, offset }: RowProps) {
  const styles = useStyles()
  const { fonts } = useTheme()
  const look = useAnimatedStyle(() => {
    const away = Math.min(3, Math.abs(offset.get() / ROW_HEIGHT - row))
    return {
      // Paler than this, the neighbours would be hard to read.
      opacity: Math.max(0.62, 1 - 0.38 * away),
      transform: [{ scale: 1 - 0.08 * away }],
    }
  })
  const fits = ([font, lines]: (typeof SIZES)[number]) =>
    Math.floor(room / (fonts[font].fontSize ?? 1)) * lines >= widthOf(label)
  const [size] = SIZES.find(fits) ?? SIZES[4]
  return (
    <Animated.View style={[styles.row, { top: row * ROW_HEIGHT }, look]} pointerEvents="none">
      <Text style={[fonts[size], styles.label]} numberOfLines={2}>
        {label}
      </Text>
    </Animated.View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  wheel: {
    flex: 1,
    minHeight: VISIBLE_ROWS * ROW_HEIGHT,
    maxHeight: VISIBLE_ROWS * ROW_HEIGHT,
    overflow: 'hidden',
    borderRadius: 8,
    cursor: 'pointer',
  },
  band: {
    position: 'absolute',
    left: 0,
    right: 0,
    top: MIDDLE,
    height: ROW_HEIGHT,
    borderRadius: 8,
    backgroundColor: colors.entryInner,
  },
  row: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: ROW_HEIGHT,
    justifyContent: 'center',
    paddingHorizontal: PADDING,
  },
  label: { textAlign: 'center' },
}))
