/*
 * Draws one dialog in three levels: a shade over the whole area, a backdrop for taps, and the box
 * or sheet that moves above them. The backdrop, a step back, the focus keeper and the
 * accessibility escape all end in the same `close`, which the drag gets as well. That makes Dialog
 * pass `open` as false while the frame stays mounted for its way out; `onClosed` then lets Dialog
 * take it away.
 */
import { useEffect, useEffectEvent, useRef } from 'react'
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native'
import { GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useStanding } from '@/kit/useStanding'
import { onBack } from '@/platform/back'
import { keepFocusIn } from '@/platform/focus'
import { takeOwnPresses } from '@/platform/presses'
import { createStyles } from '@/theme/styles'
import type { DialogProps } from './Dialog'
import {
  boxMaxHeight,
  SHEET_BOTTOM_SPACING,
  SHEET_MAX_HEIGHT,
  SHEET_MAX_WIDTH,
  SHEET_RADIUS,
  sheetFrame,
} from './sheet'
import { useDialogMotion } from './useDialogMotion'
import { useKeyboardHeight } from './useKeyboardHeight'

type FrameProps = Omit<DialogProps, 'visible' | 'onRequestClose' | 'onDismiss'> & {
  open: boolean
  /**
   * May be called again while the dialog is closing: Dialog ignores it once `open` is false.
   */
  close: () => void
  /**
   * Dialog unmounts the frame on this call, so it belongs at the end of the closing motion; an
   * earlier call would cut that off.
   */
  onClosed: () => void
}

/** The backdrop and the moving box of a dialog. */
export function DialogFrame({
  open,
  close,
  onClosed,
  bottom = false,
  width,
  containerStyle,
  overlayBackgroundColor,
  useKeyboardAvoiding: avoidsKeyboard = false,
  closeOnBackgroundPress = true,
  contentId,
  accessibilityLabel,
  testID = 'dialog',
  children,
}: FrameProps) {
  const styles = useStyles()
  const insets = useSafeAreaInsets()
  const { height: windowHeight } = useWindowDimensions()
  const box = useRef<View>(null)
  const backdrop = useRef<View>(null)
  // Shared by the box and the backdrop, so both begin and cease to take touches together.
  // `contentId` goes in because other content can come into the same dialog while `open` stays
  // true.
  const touches = useStanding(open, contentId) ? 'auto' : 'none'

  const { drag, shade, move, setHeight } = useDialogMotion({ open, bottom, close, onClosed })
  const keyboard = useKeyboardHeight()

  // Reads the newest `close` at the time of the call. The effect below can thus depend on `open`
  // alone and need not let go of the focus and catch it again on each render.
  const leave = useEffectEvent(close)
  useEffect(() => {
    // Listener and focus are given up when closing begins, not when the box has gone, so a step
    // back during the way out is no longer taken here.
    if (!open) return
    const stopListening = onBack(() => {
      leave()
      return true
    })
    const releaseFocus = box.current ? keepFocusIn(box.current, () => leave()) : undefined
    return () => {
      stopListening()
      releaseFocus?.()
    }
  }, [open])

  // Once is enough: both views stay mounted as long as the frame, and their refs are filled before
  // effects run.
  useEffect(() => {
    const releases = [box.current, backdrop.current].map(takeOwnPresses)
    return () => {
      for (const release of releases) release()
    }
  }, [])

  // With a keyboard of 300 and a bottom inset of 34, a centred box gets 300 of padding below it
  // and a sheet 266. Without a keyboard the sheet's sum would be -34, which `Math.max` turns into
  // 0.
  const place = useAnimatedStyle(() => {
    if (!avoidsKeyboard) return { paddingBottom: 0 }
    // A sheet's own room for the safe area may lie behind the keyboard.
    return { paddingBottom: Math.max(0, keyboard.get() - (bottom ? insets.bottom : 0)) }
  })

  // A sheet of "90%" stands free of the edge with all its corners round; without a width, or with
  // "100%", it is joined to the edge.
  const floating = bottom && width !== undefined && width !== '100%'
  // A joined sheet takes this as padding, so its background reaches the edge; a floating one takes
  // it as margin. `onLayout` leaves margins out, so for a floating sheet the room is added to the
  // height that the motion gets.
  const roomBelow = insets.bottom + SHEET_BOTTOM_SPACING
  const shape = !bottom
    ? [styles.box, { maxHeight: boxMaxHeight(windowHeight) }]
    : floating
      ? [styles.sheet, styles.floating, { marginBottom: roomBelow }]
      : [styles.sheet, sheetFrame, { paddingBottom: roomBelow }]

  // In the box's style list the later entry wins: `width` replaces that of the shape,
  // `containerStyle` may replace both, and `move` stands last so that no caller's style overrides
  // the motion.
  return (
    // It also keeps touches from what lies below while its parts take none.
    <View style={StyleSheet.absoluteFill}>
      <Animated.View
        style={[
          StyleSheet.absoluteFill,
          { backgroundColor: overlayBackgroundColor ?? 'rgba(0,0,0,0.5)' },
          shade,
        ]}
      />
      <Pressable
        ref={backdrop}
        style={StyleSheet.absoluteFill}
        onPress={closeOnBackgroundPress ? close : undefined}
        pointerEvents={touches}
        accessible={false}
        tabIndex={-1}
        aria-hidden
        testID={`${testID}-backdrop`}
      />
      <Animated.View
        style={[styles.place, bottom && styles.placeAtBottom, place]}
        pointerEvents="box-none"
      >
        <Animated.View
          ref={box}
          style={[shape, width !== undefined && { width }, containerStyle, move]}
          onLayout={({ nativeEvent: { layout } }) =>
            setHeight(layout.height + (floating ? roomBelow : 0))
          }
          pointerEvents={touches}
          role="dialog"
          aria-modal
          accessibilityViewIsModal
          onAccessibilityEscape={close}
          accessibilityLabel={accessibilityLabel}
          testID={testID}
        >
          {bottom && (
            <GestureDetector gesture={drag}>
              <View style={styles.strip} testID={`${testID}-strip`}>
                <View style={styles.handle} />
              </View>
            </GestureDetector>
          )}
          {children}
        </Animated.View>
      </Animated.View>
    </View>
  )
}

/**
 * The strip that takes the drag is 23 high though the handle drawn in it has only 4, which leaves
 * a finger more to take hold of.
 */
const useStyles = createStyles(({ colors }) => ({
  place: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
  },
  placeAtBottom: { justifyContent: 'flex-end' },
  box: {
    width: '80%',
    maxWidth: SHEET_MAX_WIDTH,
    // Less than its greatest height when the keyboard leaves no more.
    flexShrink: 1,
    borderRadius: SHEET_RADIUS,
    overflow: 'hidden',
    backgroundColor: colors.entryPanel,
  },
  sheet: {
    maxWidth: SHEET_MAX_WIDTH,
    maxHeight: SHEET_MAX_HEIGHT,
    overflow: 'hidden',
    backgroundColor: colors.entryPanel,
  },
  floating: { borderRadius: SHEET_RADIUS, paddingBottom: SHEET_BOTTOM_SPACING },
  strip: { height: 23, alignItems: 'center', justifyContent: 'center' },
  handle: {
    width: 36,
    height: 4,
    borderRadius: 2,
    backgroundColor: colors.entryLine,
  },
}))
