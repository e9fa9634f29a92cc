import { useEffect, useEffectEvent } from 'react'
import { Gesture } from 'react-native-gesture-handler'
import { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { MOVE_MS } from '@/kit/useStanding'
import { device } from '@/platform/device'
import { closesWhenReleased } from './sheet'

const REST_MS = 100
const MOVE = { duration: MOVE_MS, easing: Easing.out(Easing.cubic) }

interface DialogMotion {
  open: boolean
  /** A sheet rises from the bottom edge and can be dragged down; a box appears in its place. */
  bottom: boolean
  close: () => void
  onClosed: () => void
}

/** How a dialog comes and goes. */
export function useDialogMotion({ open, bottom, close, onClosed }: DialogMotion) {
  /** 0 closed, 1 open. */
  const opening = useSharedValue(0)
  /** The way that a sheet has to go. */
  const height = useSharedValue<number>(device.windowHeight)
  const dragged = useSharedValue(0)
  const dragStart = useSharedValue({ y: 0, time: 0 })
  const lastMove = useSharedValue(0)

  const reportClosed = useEffectEvent(onClosed)
  useEffect(() => {
    if (open) {
      dragged.set(withTiming(0, MOVE))
      opening.set(withTiming(1, MOVE))
      return
    }
    const report = () => reportClosed()
    opening.set(
      withTiming(0, MOVE, (finished) => {
        if (finished) scheduleOnRN(report)
      }),
    )
  }, [open, opening, dragged])

  const drag = Gesture.Pan()
    .minDistance(1)
    .onBegin(({ absoluteY }) => {
      dragStart.set({ y: absoluteY, time: Date.now() })
    })
    .onUpdate(({ absoluteY }) => {
      dragged.set(Math.max(0, absoluteY - dragStart.get().y))
      lastMove.set(Date.now())
    })
    .onEnd(({ velocityY }) => {
      const now = Date.now()
      // Browsers go on reporting the speed of a finger that has come to rest, and report none when
      // the page was busy for a moment.
      const speed = Math.max(
        now - lastMove.get() < REST_MS ? velocityY : 0,
        (dragged.get() / (now - dragStart.get().time)) * 1000,
      )
      if (closesWhenReleased(dragged.get(), speed, height.get())) scheduleOnRN(close)
      else dragged.set(withTiming(0, MOVE))
    })

  const shade = useAnimatedStyle(() => ({
    opacity: opening.get() * (1 - Math.min(1, dragged.get() / height.get())),
  }))
  const move = useAnimatedStyle(() =>
    bottom
      ? { transform: [{ translateY: (1 - opening.get()) * height.get() + dragged.get() }] }
      : { opacity: opening.get(), transform: [{ scale: 0.94 + 0.06 * opening.get() }] },
  )

  return { drag, shade, move, setHeight: (points: number) => height.set(points) }
}
