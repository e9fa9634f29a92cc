import { Image } from 'expo-image'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated from 'react-native-reanimated'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { AnswerBar } from '@/kit/overlays/AnswerBar'
import { GlobalOverlay } from '@/kit/overlays/GlobalOverlay'
import { SHEET_MAX_WIDTH } from '@/kit/overlays/sheet'
import { Spinner } from '@/kit/Spinner'
import { useZoom } from '@/kit/zoom/useZoom'
import { ARROWS, covering, fitted, type Size, shownPart } from '@/kit/zoom/zoom'
import { onDomEvent } from '@/platform/dom-events'
import type { CropArea } from '@/platform/picked-image'
import { createStyles } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import { CropDialog, type CropQuestion } from './crop-dialog'

const WHOLE: CropArea = { x: 0, y: 0, width: 1, height: 1 }
const ZOOM_STEP = 1.25
/** How far an arrow key moves the frame over the picture, in points. */
const KEY_STEP = 16

export function CropOverlay() {
  const t = useText()
  return (
    <GlobalOverlay
      handle={CropDialog}
      ended={({ answer }) => answer(null)}
      label={() => t('crop_title')}
      bottom
      testID="crop"
    >
      {(question, close) => <CropContent {...question} close={close} />}
    </GlobalOverlay>
  )
}

function CropContent({ path, aspect, answer, close }: CropQuestion & { close(): boolean }) {
  const styles = useStyles()
  const t = useText()
  const area = useRef<View>(null)
  const [size, setSize] = useState<Size | null>(null)
  const window = useAppSize()
  const room = { width: Math.min(window.width, SHEET_MAX_WIDTH) - 32, height: window.height * 0.6 }
  const frame = fitted({ width: aspect, height: 1 }, room)
  const picture = covering(size ?? frame, frame)
  const { zoom, x, y, style, pinch, hold, drag, moveBy, zoomTo } = useZoom(area, picture, frame)

  const finish = (part: CropArea) => {
    answer(part)
    close()
  }
  const magnify = (by: number) => zoomTo(zoom.get() * by, frame.width / 2, frame.height / 2)
  const takeKey = useEffectEvent((event: KeyboardEvent) => {
    const arrow = ARROWS[event.key]
    if (!arrow) return
    event.preventDefault()
    moveBy(-arrow[0] * KEY_STEP, -arrow[1] * KEY_STEP)
  })
  useEffect(() => onDomEvent(area.current, 'keydown', (event) => takeKey(event)), [])

  const pan = Gesture.Pan()
    .maxPointers(1)
    .onStart(() => hold(0, 0))
    .onUpdate(({ translationX, translationY }) => {
      drag(translationX, translationY)
    })

  return (
    <>
      <AnswerBar
        title={t('crop_title')}
        cancel={close}
        confirm={() => finish(shownPart(picture, frame, zoom.get(), x.get(), y.get()))}
        ready={size !== null}
        testID="crop"
      />
      <GestureDetector gesture={Gesture.Simultaneous(pinch, pan)}>
        <View
          ref={area}
          style={[styles.frame, frame]}
          tabIndex={0}
          accessible
          role="img"
          accessibilityLabel={t('crop_title')}
          testID="crop-frame"
        >
          <Animated.View style={[picture, style, !size && styles.unseen]}>
            <Image
              source={{ uri: path }}
              accessibilityLabel=""
              style={StyleSheet.absoluteFill}
              contentFit="fill"
              loading="eager"
              draggable={false}
              onLoad={({ source }) => setSize({ width: source.width, height: source.height })}
              // The attempt to use all of it tells the user that the device cannot read it.
              onError={() => finish(WHOLE)}
            />
          </Animated.View>
          {!size && <Spinner style={StyleSheet.absoluteFill} />}
          <View style={[styles.lines, styles.upright]} pointerEvents="none" />
          <View style={[styles.lines, styles.level]} pointerEvents="none" />
        </View>
      </GestureDetector>
      <View style={styles.tools}>
        <IconButton
          name="minus"
          onPress={() => magnify(1 / ZOOM_STEP)}
          accessibilityLabel={t('crop_smaller')}
          testID="crop-smaller"
        />
        <IconButton
          name="plus"
          onPress={() => magnify(ZOOM_STEP)}
          accessibilityLabel={t('crop_larger')}
          testID="crop-larger"
        />
      </View>
    </>
  )
}

const useStyles = createStyles(({ colors }) => ({
  frame: {
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    marginTop: 4,
    borderRadius: 8,
    overflow: 'hidden',
    backgroundColor: colors.entryInner,
  },
  unseen: { opacity: 0 },
  lines: { position: 'absolute', borderColor: 'rgba(255,255,255,0.5)' },
  upright: {
    top: 0,
    bottom: 0,
    left: '33.3%',
    right: '33.3%',
    borderLeftWidth: StyleSheet.hairlineWidth,
    borderRightWidth: StyleSheet.hairlineWidth,
  },
  level: {
    left: 0,
    right: 0,
    top: '33.3%',
    bottom: '33.3%',
    borderTopWidth: StyleSheet.hairlineWidth,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  tools: { flexDirection: 'row', justifyContent: 'center', gap: 24, marginTop: 8 },
}))
