/*
 * Shows messages and the loading indicator, both out of one ToastQueue. The app's toast functions
 * reach the queue through the host set here, and the queue's state comes back through
 * `useSyncExternalStore`. A message is drawn in place and takes no touches. Loading goes through
 * Layer instead, because it has to hold touches, the back key and the focus for as long as `held`
 * is true.
 */
import { useEffect, useLayoutEffect, useRef, useState, useSyncExternalStore } from 'react'
import { StyleSheet, View } from 'react-native'
import Animated, { FadeIn, FadeOut, useAnimatedStyle } from 'react-native-reanimated'
import { useText } from '@/i18n/i18n'
import { Press } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { announce } from '@/platform/announce'
import { onBack } from '@/platform/back'
import { keepFocusIn } from '@/platform/focus'
import { createStyles } from '@/theme/styles'
import { setToastHost } from '@/utils/toast'
import { Layer } from './Layer'
import { type Toast, ToastQueue } from './toast-queue'
import { useKeyboardHeight } from './useKeyboardHeight'

const nextFrame = () => new Promise<void>((resolve) => requestAnimationFrame(() => resolve()))

/** Shows toasts above everything else, and the loading indicator above what is open when it comes. */
export function ToastOverlay() {
  const styles = useStyles()
  const [queue] = useState(() => new ToastQueue())
  const { shown, loading, held } = useSyncExternalStore(queue.subscribe, queue.getState)
  const keyboard = useKeyboardHeight()
  const aboveKeyboard = useAnimatedStyle(() => ({ paddingBottom: keyboard.get() }))

  // Layout effects run before the passive effects of the same commit, so a screen that shows a
  // toast in its first `useEffect` already finds the host.
  useLayoutEffect(() => {
    setToastHost({
      showMsg: (text, options) => queue.showMessage(text, options),
      // The parameter `onBack` is the caller's own function and hides the import of that name in
      // here.
      showLoading: async (on, text, duration, onBack) => {
        if (!on) return queue.endLoading()
        queue.showLoading(text, duration, onBack)
        // Gives the indicator a frame's time to be put up before a caller who awaits this goes on
        // with its work. Switching off does not wait.
        await nextFrame()
      },
      updateLoading: (text) => queue.updateLoading(text),
    })
    return () => setToastHost(null)
  }, [queue])

  const text = shown?.text ?? ''
  // Depends on the text alone, so a message and a loading text are both read out, but the same
  // text twice in a row only once, unless there was a moment without any between them.
  useEffect(() => {
    if (text) announce(text)
  }, [text])

  // The queue shows one toast at a time. When a message comes during loading, `indicator` is null,
  // yet the loading layer stays mounted and goes on holding the app if `held` says so.
  const message = shown?.kind === 'message' ? shown : null
  return (
    <>
      {loading && (
        <Layer open={held}>
          <LoadingLayer held={held} indicator={shown?.kind === 'loading' ? shown : null} />
        </Layer>
      )}
      <Animated.View style={[styles.place, aboveKeyboard]} pointerEvents="none" aria-live="polite">
        {message && (
          // The same one for those that follow at once: it would fade out over the next.
          <Animated.View
            style={styles.toast}
            entering={FadeIn.duration(150)}
            exiting={FadeOut.duration(150)}
            testID="toast"
          >
            <Text style={styles.text}>{message.text}</Text>
          </Animated.View>
        )}
      </Animated.View>
    </>
  )
}

/** Takes all touches and keys while it holds the app; a step back ends it only for what allows that. */
function LoadingLayer({ held, indicator }: { held: boolean; indicator: Toast | null }) {
  const styles = useStyles()
  const t = useText()
  const area = useRef<View>(null)
  // Missing when the loading allows no way back, and also while a message takes the indicator's
  // place.
  const leave = indicator?.onBack
  useEffect(() => {
    if (!held) return
    // Listens even without `leave`: the step back is then taken and does nothing, instead of
    // reaching the screen below.
    const stopListening = onBack(() => {
      leave?.()
      return true
    })
    const releaseFocus = area.current ? keepFocusIn(area.current, () => leave?.()) : undefined
    return () => {
      stopListening()
      releaseFocus?.()
    }
  }, [held, leave])
  // The label uses `||` and not `??` because an indicator without words has an empty text, which
  // must give way to the general label as well.
  return (
    <View
      ref={area}
      style={styles.place}
      pointerEvents={held ? 'auto' : 'none'}
      testID="loading-overlay"
    >
      <View
        role="progressbar"
        aria-live="polite"
        accessibilityLabel={indicator?.text || t('spinner_loading')}
      >
        {indicator && (
          <Animated.View style={[styles.toast, styles.indicator]} entering={FadeIn.duration(150)}>
            <Spinner size="large" color={TEXT} />
            {indicator.text !== '' && <Text style={styles.text}>{indicator.text}</Text>}
          </Animated.View>
        )}
      </View>
      {/* Not every phone has a back key, and the one above a screen lies under this. */}
      {held && leave && (
        <Press style={[styles.toast, styles.back]} onPress={leave} testID="loading-back">
          <Text style={styles.text}>{t('back')}</Text>
        </Press>
      )}
    </View>
  )
}

/**
 * The same for the spinner and the texts in every theme, while the background behind them comes
 * from the theme's `toast` colour.
 */
const TEXT = '#ffffff'

const useStyles = createStyles(({ colors, fonts }) => ({
  place: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  toast: {
    maxWidth: 300,
    paddingHorizontal: 18,
    paddingVertical: 12,
    borderRadius: 14,
    backgroundColor: colors.toast,
  },
  indicator: {
    minWidth: 96,
    minHeight: 96,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
  },
  back: { minWidth: 96, minHeight: 44, marginTop: 12, justifyContent: 'center' },
  text: { ...fonts.subtitle, color: TEXT, textAlign: 'center' },
}))
