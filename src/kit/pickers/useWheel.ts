import { type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import type { View } from 'react-native'
import { Gesture } from 'react-native-gesture-handler'
import { cancelAnimation, Easing, useSharedValue, withTiming } from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { onDomEvent } from '@/platform/dom-events'
import { clamp } from '@/utils/numbers'
import { ROW_HEIGHT, rollOut, stretch } from './wheel'

const STEP_MS = 200
/** A mouse wheel that has rested this long lets go. */
const WHEEL_PAUSE_MS = 120
const RESTING_MS = 60

interface WheelMotion {
  area: RefObject<View | null>
  /** The row at which its owner wants it. */
  index: number
  last: number
  /** Where the middle row begins, in points. */
  middle: number
  /** Told as soon as it is clear where the wheel will stop. */
  choose: (row: number) => void
}

/** Turns a wheel by finger, mouse and steps; `offset` is how far it has turned, in points. */
export function useWheel({ area, index, last, middle, choose }: WheelMotion) {
  const offset = useSharedValue(index * ROW_HEIGHT)
  /** The row at which it will stop. */
  const target = useSharedValue(index)
  const start = useSharedValue(0)
  const caught = useSharedValue(false)
  const movedAt = useSharedValue(0)

  const roll = (row: number, duration: number) => {
    target.set(row)
    const move = { duration, easing: Easing.out(Easing.cubic) }
    offset.set(
      withTiming(row * ROW_HEIGHT, move, (finished) => {
        if (finished) scheduleOnRN(showValue)
      }),
    )
  }

  const turnTo = (row: number, duration = STEP_MS) => {
    const within = clamp(row, 0, last)
    roll(within, duration)
    choose(within)
  }

  /** The wheel stands where its owner wants it, also when the owner refused what was chosen. */
  const alignWithValue = useEffectEvent(() => {
    if (target.get() !== index) roll(index, STEP_MS)
  })
  const latestAlign = useRef(() => {})
  const showValue = () => latestAlign.current()
  useEffect(() => {
    latestAlign.current = () => alignWithValue()
  }, [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the wanted row has changed
  useEffect(() => alignWithValue(), [index])

  const takeWheel = useEffectEvent((event: WheelEvent) => {
    event.preventDefault()
    cancelAnimation(offset)
    const way = clamp(event.deltaY, -ROW_HEIGHT, ROW_HEIGHT)
    offset.set(clamp(offset.get() + way, 0, last * ROW_HEIGHT))
  })
  const letWheelGo = useEffectEvent(() => turnTo(Math.round(offset.get() / ROW_HEIGHT)))
  useEffect(() => {
    let pause: ReturnType<typeof setTimeout> | undefined
    const stopListening = onDomEvent(area.current, 'wheel', (event) => {
      takeWheel(event)
      clearTimeout(pause)
      pause = setTimeout(() => letWheelGo(), WHEEL_PAUSE_MS)
    })
    return () => {
      clearTimeout(pause)
      stopListening()
    }
  }, [area])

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
      scheduleOnRN(turnTo, turn.index, turn.duration)
    })
    .onFinalize((_event, moved) => {
      if (!moved && caught.get()) scheduleOnRN(turnTo, Math.round(offset.get() / ROW_HEIGHT))
    })
  const tap = Gesture.Tap().onEnd(({ y }) => {
    // A finger on a spinning wheel stops it; only on a resting one does it point at a row.
    if (!caught.get())
      scheduleOnRN(turnTo, target.get() + Math.round((y - middle - ROW_HEIGHT / 2) / ROW_HEIGHT))
  })

  return {
    offset,
    gesture: Gesture.Simultaneous(pan, tap),
    turnBy: (rows: number) => turnTo(target.get() + rows),
  }
}
