import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useSharedValue } from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { useFailure } from '@/kit/useFailure'
import { useZoom } from '@/kit/zoom/useZoom'
import { fitted, type Size, TAP_ZOOM } from '@/kit/zoom/zoom'
import { createStyles } from '@/theme/styles'
import type { Pages } from './usePages'

/** How long a tap waits for a second one. */
const TAP_PATIENCE_MS = 220
/** Two fingers that zoom leave the photo quickly as well, but not where they came. */
const TAP_DISTANCE = 10
/** A finger has gone so far before its direction counts. */
const DIRECTION_DISTANCE = 6

export interface PhotoHandle {
  zoomBy(factor: number): void
  /** False when the photo shows its edge on that side. */
  moveBy(across: number, down: number): boolean
}

interface PhotoProps {
  uri: string
  /** Its place among the photos. */
  place: number
  window: Size
  /** What turns when the finger goes on past the photo's edge. */
  pages: Pages
  close: () => void
  ref?: Ref<PhotoHandle>
}

/** One photo of the preview. */
export function Photo({ uri, place, window, pages, close, ref }: PhotoProps) {
  const styles = useStyles()
  const t = useText()
  const area = useRef<View>(null)
  const [broken, fail] = useFailure(uri)
  const [ready, setReady] = useState(false)
  const [size, setSize] = useState<Size>(window)
  const { zoom, style, pinch, hold, drag, moveBy, zoomTo, reset } = useZoom(
    area,
    fitted(size, window),
    window,
  )
  const direction = useSharedValue<'unknown' | 'across' | 'down'>('unknown')

  useImperativeHandle(ref, () => ({
    zoomBy: (factor) => zoomTo(zoom.get() * factor, window.width / 2, window.height / 2),
    moveBy,
  }))

  const onScreen = place === pages.index
  const forgetZoom = useEffectEvent(reset)
  useEffect(() => {
    if (!onScreen) forgetZoom()
  }, [onScreen])

  const { hold: holdPages, follow, letGo, draw, letFall } = pages
  const pan = Gesture.Pan()
    .maxPointers(1)
    .onStart(() => {
      hold(0, 0)
      holdPages()
      // A zoomed photo moves freely.
      direction.set(zoom.get() > 1 ? 'across' : 'unknown')
    })
    .onUpdate(({ translationX, translationY }) => {
      if (direction.get() === 'unknown') {
        if (Math.hypot(translationX, translationY) < DIRECTION_DISTANCE) return
        direction.set(Math.abs(translationY) > Math.abs(translationX) ? 'down' : 'across')
      }
      if (direction.get() === 'down') draw(translationY)
      // What the photo cannot follow turns the page.
      else follow(drag(translationX, translationY))
    })
    // A second finger ends it without success: then everything returns.
    .onEnd(({ velocityX, velocityY }, success) => {
      if (direction.get() === 'down') letFall(velocityY, success)
      // A zoomed photo that is thrown to its edge stays; it turns only when it is drawn on.
      else letGo(zoom.get() > 1 ? 0 : velocityX, success)
    })
  const twice = Gesture.Tap()
    .numberOfTaps(2)
    .maxDelay(TAP_PATIENCE_MS)
    .maxDistance(TAP_DISTANCE)
    .onEnd((tap) => zoomTo(zoom.get() > 1 ? 1 : TAP_ZOOM, tap.x, tap.y))
  const once = Gesture.Tap()
    .maxDistance(TAP_DISTANCE)
    .onEnd(() => scheduleOnRN(close))
  const gesture = Gesture.Simultaneous(pinch, Gesture.Race(pan, Gesture.Exclusive(twice, once)))

  return (
    <GestureDetector gesture={gesture}>
      <View ref={area} style={StyleSheet.absoluteFill} testID={`photo-${place}`}>
        <Animated.View style={[StyleSheet.absoluteFill, style]}>
          {!broken && (
            <Image
              source={{ uri }}
              style={StyleSheet.absoluteFill}
              resizeMode="contain"
              draggable={false}
              // A zoomed photo shows more than fits the window.
              allowDownscaling={false}
              onLoad={({ source }) => {
                setSize({ width: source.width, height: source.height })
                setReady(true)
              }}
              onError={fail}
            />
          )}
        </Animated.View>
        {!ready && !broken && (
          <View style={styles.middle} pointerEvents="none">
            <Spinner color="#fff" />
          </View>
        )}
        {broken && (
          <View style={styles.middle} pointerEvents="none" testID={`photo-${place}-broken`}>
            <Icon name="image-off-outline" size={48} color="#888" />
            <Text style={styles.broken}>{t('photo_viewer_broken')}</Text>
          </View>
        )}
      </View>
    </GestureDetector>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  middle: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
  },
  broken: { ...fonts.subtitle, color: '#aaa' },
}))
