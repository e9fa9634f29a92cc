import { type RefObject, useEffect, useEffectEvent } from 'react'
import type { View } from 'react-native'
import { Gesture } from 'react-native-gesture-handler'
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { onDomEvent } from '@/platform/dom-events'
import { clamp } from '@/utils/numbers'
import { MAX_ZOOM, reach, type Size, zoomedPlace } from './zoom'

const MOVE = { duration: 220 }
const WHEEL_MOVE = { duration: 100 }
/** Fingers may press a picture this much smaller before it springs back. */
const LEAST_PINCH = 0.7
/** How far the wheel turns for a picture e times as large. */
const WHEEL_STEP = 400

/**
 * A picture that fingers, mouse and wheel zoom and move within a window. `picture` is its size at
 * zoom 1, in the middle of the window.
 */
export function useZoom(area: RefObject<View | null>, picture: Size, window: Size) {
  const zoom = useSharedValue(1)
  const x = useSharedValue(0)
  const y = useSharedValue(0)
  const start = useSharedValue({ zoom: 1, x: 0, y: 0, focusX: 0, focusY: 0 })

  const within = (toX: number, toY: number, atZoom: number) => {
    'worklet'
    const reachX = reach(picture.width, window.width, atZoom)
    const reachY = reach(picture.height, window.height, atZoom)
    return { x: clamp(toX, -reachX, reachX), y: clamp(toY, -reachY, reachY) }
  }

  const hold = (focusX: number, focusY: number) => {
    'worklet'
    start.set({ zoom: zoom.get(), x: x.get(), y: y.get(), focusX, focusY })
  }

  /** Moves the picture with the finger; answers how far across the finger went beyond its edge. */
  const drag = (across: number, down: number): number => {
    'worklet'
    const wanted = start.get().x + across
    const place = within(wanted, start.get().y + down, zoom.get())
    x.set(place.x)
    y.set(place.y)
    return wanted - place.x
  }

  /** Moves it for a key; false when it lies at that edge already. */
  const moveBy = (across: number, down: number): boolean => {
    const before = x.get()
    hold(0, 0)
    drag(across, down)
    return across === 0 || x.get() !== before
  }

  /** Zooms around a point of the window. */
  const zoomTo = (next: number, pointX: number, pointY: number, move = MOVE) => {
    'worklet'
    const from = zoom.get()
    const to = clamp(next, 1, MAX_ZOOM)
    const place = within(
      zoomedPlace(x.get(), pointX - window.width / 2, from, to),
      zoomedPlace(y.get(), pointY - window.height / 2, from, to),
      to,
    )
    zoom.set(withTiming(to, move))
    x.set(withTiming(place.x, move))
    y.set(withTiming(place.y, move))
  }

  const pinch = Gesture.Pinch()
    .onStart(({ focalX, focalY }) => hold(focalX, focalY))
    .onUpdate(({ scale, focalX, focalY }) => {
      const from = start.get()
      const next = clamp(from.zoom * scale, LEAST_PINCH, MAX_ZOOM)
      const middleX = window.width / 2
      const middleY = window.height / 2
      const driftX = focalX - from.focusX
      const driftY = focalY - from.focusY
      zoom.set(next)
      x.set(zoomedPlace(from.x, from.focusX - middleX, from.zoom, next) + driftX)
      y.set(zoomedPlace(from.y, from.focusY - middleY, from.zoom, next) + driftY)
    })
    .onEnd(() => zoomTo(zoom.get(), window.width / 2, window.height / 2))

  const turnWheel = useEffectEvent((event: WheelEvent) => {
    // Else the browser would zoom the whole page.
    event.preventDefault()
    if (Math.abs(event.deltaX) > Math.abs(event.deltaY)) return
    const { left, top } = (event.currentTarget as HTMLElement).getBoundingClientRect()
    const next = zoom.get() * Math.exp(-event.deltaY / WHEEL_STEP)
    zoomTo(next, event.clientX - left, event.clientY - top, WHEEL_MOVE)
  })
  useEffect(() => onDomEvent(area.current, 'wheel', (event) => turnWheel(event)), [area])

  const style = useAnimatedStyle(() => ({
    transform: [{ translateX: x.get() }, { translateY: y.get() }, { scale: zoom.get() }],
  }))

  const reset = () => {
    zoom.set(1)
    x.set(0)
    y.set(0)
  }

  return { zoom, x, y, style, pinch, hold, drag, moveBy, zoomTo, reset }
}
