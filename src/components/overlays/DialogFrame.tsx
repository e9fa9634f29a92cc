/*
 * Draws a dialog's backdrop and box, and moves them in, out and under the finger. Two shared
 * values carry the motion: `opening` follows the `open` prop, `dragged` follows a pull on a
 * sheet's strip, and the animated styles add them up. The backdrop, the back action, the screen
 * reader's escape and a pull only call `close`; the box leaves when `open` turns false. `onClosed`
 * follows when that move has ended, so the owner has to keep the frame mounted until then.
 */
import { useEffect, useEffectEvent, useRef } from 'react'
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { scheduleOnRN } from 'react-native-worklets'
import { MOVE_MS, useStanding } from '@/components/useStanding'
import { COMMON } from '@/constants/common'
import { onBack } from '@/platform/back'
import { keepFocusIn } from '@/platform/focus'
import { takeOwnPresses } from '@/platform/presses'
import { createStyles } from '@/theme/styles'
import type { DialogProps } from './Dialog'
import {
  boxMaxHeight,
  closesWhenReleased,
  SHEET_BOTTOM_SPACING,
  SHEET_MAX_HEIGHT,
  SHEET_MAX_WIDTH,
  SHEET_RADIUS,
  sheetFrame,
} from './sheet'
import { useKeyboardHeight } from './useKeyboardHeight'

/**
 * A finger whose last move is at least this many milliseconds old at release counts as resting,
 * and its reported velocity is ignored.
 */
const REST_MS = 100
/**
 * Opening, closing and springing back share this timing, so `opening` and `dragged` run in step
 * when both change.
 */
const MOVE = { duration: MOVE_MS, easing: Easing.out(Easing.cubic) }

type FrameProps = Omit<DialogProps, 'visible' | 'onRequestClose' | 'onDismiss'> & {
  open: boolean
  /**
   * Only a request: nothing in the frame moves out until `open` comes in as false.
   */
  close: () => void
  /**
   * Called after the closing move has run to its end, not when reopening cuts it short.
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
  // While this is 'none', backdrop and box let touches fall to the outer View, which holds them
  // back from the screen below.
  const touches = useStanding(open, contentId) ? 'auto' : 'none'

  /** 0 closed, 1 open. */
  const opening = useSharedValue(0)
  /** The way that a sheet has to go. */
  const height = useSharedValue<number>(COMMON.HEIGHT)
  // How far the sheet is pulled down, in points, never below 0.
  const dragged = useSharedValue(0)
  const dragStart = useSharedValue({ y: 0, time: 0 })
  const lastMove = useSharedValue(0)
  const keyboard = useKeyboardHeight()

  // An effect event calls the latest `onClosed` without being a dependency; otherwise a new
  // function from the owner would start the animation again.
  const reportClosed = useEffectEvent(onClosed)
  useEffect(() => {
    if (open) {
      // Only opening resets the pull. Closing leaves it as it is, so a sheet goes on from where
      // the finger let go instead of jumping up first.
      dragged.set(withTiming(0, MOVE))
      opening.set(withTiming(1, MOVE))
      return
    }
    // The timing callback runs on the UI thread, so it schedules this function, made on the JS
    // side, to get back to React.
    const report = () => reportClosed()
    opening.set(
      withTiming(0, MOVE, (finished) => {
        // `finished` is false when another animation replaces this one, as on reopening during the
        // way out.
        if (finished) scheduleOnRN(report)
      }),
    )
  }, [open, opening, dragged])

  const leave = useEffectEvent(close)
  useEffect(() => {
    // Back and focus are held only while `open` is true. The cleanup gives them up as the closing
    // move starts, not when it ends.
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

  // Unlike back and focus, presses stay taken through the closing move, until the frame unmounts.
  useEffect(() => {
    const releases = [box.current, backdrop.current].map(takeOwnPresses)
    return () => {
      for (const release of releases) release()
    }
  }, [])

  const drag = Gesture.Pan()
    .minDistance(1)
    .onBegin(({ absoluteY }) => {
      // The strip moves along with the sheet, so the finger is measured against the window and not
      // against the strip.
      dragStart.set({ y: absoluteY, time: Date.now() })
    })
    .onUpdate(({ absoluteY }) => {
      // A pull upwards counts as 0, so the sheet never rises above its resting place.
      dragged.set(Math.max(0, absoluteY - dragStart.get().y))
      lastMove.set(Date.now())
    })
    .onEnd(({ velocityY }) => {
      // The second figure below is the average speed since the touch began. A pull of 120 points
      // in 150 ms makes 800 points a second and passes the limit of 750, though by distance alone
      // a sheet 600 points high would need 200.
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

  // The shade fades with the pull as well: an open sheet 400 points high that is pulled down by
  // 100 leaves 0.75 of it.
  const shade = useAnimatedStyle(() => ({
    opacity: opening.get() * (1 - Math.min(1, dragged.get() / height.get())),
  }))
  // With a keyboard of 300 and a lower inset of 34, a sheet is raised by 266 and a centred box by
  // 300. Without a keyboard the difference is negative, and the floor of 0 applies.
  const place = useAnimatedStyle(() => {
    if (!avoidsKeyboard) return { paddingBottom: 0 }
    // A sheet's own room for the safe area may lie behind the keyboard.
    return { paddingBottom: Math.max(0, keyboard.get() - (bottom ? insets.bottom : 0)) }
  })
  // A sheet 400 points high, let go at 150, starts its way out at 150 and ends at 550, wholly
  // below its resting place.
  const move = useAnimatedStyle(() =>
    bottom
      ? { transform: [{ translateY: (1 - opening.get()) * height.get() + dragged.get() }] }
      : { opacity: opening.get(), transform: [{ scale: 0.94 + 0.06 * opening.get() }] },
  )

  // A sheet with a width of its own other than '100%' floats above the lower edge; any other sheet
  // is attached to it.
  const floating = bottom && width !== undefined && width !== '100%'
  // An attached sheet takes this room as padding, a floating one as margin. Layout height leaves
  // margins out, so `onLayout` adds it for the floating sheet, which would otherwise stop short of
  // the edge.
  const roomBelow = insets.bottom + SHEET_BOTTOM_SPACING
  const shape = !bottom
    ? [styles.box, { maxHeight: boxMaxHeight(windowHeight) }]
    : floating
      ? [styles.sheet, styles.floating, { marginBottom: roomBelow }]
      : [styles.sheet, sheetFrame, { paddingBottom: roomBelow }]

  // Later siblings lie on top. The layer that places the box is 'box-none', so a press beside the
  // box reaches the backdrop under it. `move` comes last in the box's styles, so a transform in
  // `containerStyle` cannot replace the motion.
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
            height.set(layout.height + (floating ? roomBelow : 0))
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
 * `sheet` sets no width: it comes from `sheetFrame` or from the `width` prop. The strip is 23
 * high, so that the finger has more to grip than the bar of 4.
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
