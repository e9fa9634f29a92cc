import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import Animated, { useAnimatedStyle, useDerivedValue } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { CommonStatusBar } from '@/kit/CommonStatusBar'
import { IconButton } from '@/kit/IconButton'
import { Text } from '@/kit/Text'
import { useSlider } from '@/kit/useSlider'
import { ARROWS } from '@/kit/zoom/zoom'
import { device } from '@/platform/device'
import { onDomEvent } from '@/platform/dom-events'
import { giveFocus, keepFocusIn, leaveFocus } from '@/platform/focus'
import { createStyles } from '@/theme/styles'
import { clamp } from '@/utils/numbers'
import { Photo, type PhotoHandle } from './Photo'
import { usePages } from './usePages'

/** Free room between two photos while they move. */
const GAP = 16

const KEY_ZOOM: Record<string, number> = { '+': 1.5, '=': 1.5, '-': 1 / 1.5 }
/** How far an arrow key moves a zoomed photo, in points. */
const KEY_STEP = 80

interface PhotoPagerProps {
  photos: string[]
  initIndex: number
  close: () => void
}

/** Photos over the whole window, one at a time. */
export function PhotoPager({ photos, initIndex, close }: PhotoPagerProps) {
  const styles = useStyles()
  const t = useText()
  const insets = useSafeAreaInsets()
  const root = useRef<View>(null)
  const photo = useRef<PhotoHandle>(null)
  const count = photos.length
  const [window, setWindow] = useState({ width: device.windowWidth, height: device.windowHeight })
  const pages = usePages({ count, initIndex, width: window.width, close })
  const { index, page, drawn, turnBy } = pages
  const number = useRef<View>(null)
  const slider = useSlider({
    area: number,
    moveBy: turnBy,
    label: t('photo_viewer_pictures'),
    min: 1,
    max: count,
    value: index + 1,
    text: `${index + 1} / ${count}`,
  })

  const leave = useEffectEvent(close)
  const pressKey = useEffectEvent(({ key, altKey, ctrlKey, metaKey }: KeyboardEvent) => {
    if (altKey || ctrlKey || metaKey) return
    const factor = KEY_ZOOM[key]
    if (factor) photo.current?.zoomBy(factor)
    const [across, down] = ARROWS[key] ?? [0, 0]
    if (!photo.current?.moveBy(-across * KEY_STEP, -down * KEY_STEP)) turnBy(across)
  })
  useEffect(() => {
    if (!root.current) return
    const origin = leaveFocus()
    const releaseFocus = keepFocusIn(root.current, () => leave())
    const releaseKeys = onDomEvent(root.current, 'keydown', (event) => pressKey(event))
    return () => {
      releaseKeys()
      releaseFocus()
      giveFocus(origin)
    }
  }, [])

  const leaving = useDerivedValue(() => clamp(drawn.get() / window.height, 0, 1))
  const ground = useAnimatedStyle(() => ({ opacity: 1 - 1.6 * leaving.get() }))
  const controls = useAnimatedStyle(() => ({ opacity: drawn.get() === 0 ? 1 : 0 }))
  const strip = useAnimatedStyle(() => ({
    transform: [{ translateX: -page.get() * (window.width + GAP) }],
  }))
  const pull = useAnimatedStyle(() => ({
    transform: [{ translateY: drawn.get() }, { scale: 1 - 0.4 * leaving.get() }],
  }))

  return (
    <View
      ref={root}
      style={styles.screen}
      onLayout={({ nativeEvent: { layout } }) =>
        setWindow({ width: layout.width, height: layout.height })
      }
      role="dialog"
      aria-modal
      accessibilityLabel={t('photo_viewer_pictures')}
      testID="image-preview"
    >
      <CommonStatusBar content="light" />
      <Animated.View style={[StyleSheet.absoluteFill, styles.ground, ground]} />
      <Animated.View style={[StyleSheet.absoluteFill, pull]}>
        <Animated.View style={[StyleSheet.absoluteFill, strip]}>
          {photos.map((uri, place) =>
            // The neighbours are ready before they are turned to.
            Math.abs(place - index) <= 1 ? (
              <View
                key={place}
                style={[styles.page, window, { left: place * (window.width + GAP) }]}
                aria-hidden={place !== index}
              >
                <Photo
                  ref={place === index ? photo : undefined}
                  uri={uri}
                  place={place}
                  window={window}
                  pages={pages}
                  close={close}
                />
              </View>
            ) : null,
          )}
        </Animated.View>
      </Animated.View>
      <Animated.View
        style={[styles.bar, { paddingTop: insets.top + 4 }, controls]}
        pointerEvents="box-none"
      >
        <IconButton
          name="close"
          color="#fff"
          style={styles.control}
          onPress={close}
          accessibilityLabel={t('entry_close')}
          testID="image-preview-close"
        />
        {count > 1 && (
          <View {...slider} ref={number} style={styles.place} aria-live="polite">
            <Text style={styles.number} testID="image-preview-number">
              {index + 1} / {count}
            </Text>
          </View>
        )}
        <View style={styles.balance} />
      </Animated.View>
      {device.isPad && index > 0 && (
        <IconButton
          name="chevron-left"
          size={32}
          color="#fff"
          style={[styles.control, styles.side, { left: 16 }]}
          onPress={() => turnBy(-1)}
          accessibilityLabel={t('photo_viewer_previous')}
          testID="image-preview-previous"
        />
      )}
      {device.isPad && index < count - 1 && (
        <IconButton
          name="chevron-right"
          size={32}
          color="#fff"
          style={[styles.control, styles.side, { right: 16 }]}
          onPress={() => turnBy(1)}
          accessibilityLabel={t('photo_viewer_next')}
          testID="image-preview-next"
        />
      )}
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  screen: { flex: 1, overflow: 'hidden' },
  ground: { backgroundColor: '#000' },
  page: { position: 'absolute', top: 0 },
  bar: {
    position: 'absolute',
    left: 0,
    right: 0,
    top: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 8,
  },
  control: { borderRadius: 22, backgroundColor: 'rgba(0,0,0,0.35)' },
  side: { position: 'absolute', top: '50%', marginTop: -22 },
  place: { minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  number: { ...fonts.title, color: '#fff', fontVariant: ['tabular-nums'] },
  balance: { width: 44 },
}))
