/*
 * Wraps a list and lays a refresh button over its top edge, hidden above it until a pull, the
 * mouse wheel or keyboard focus brings it down. The touch and wheel listeners are attached once to
 * the outer element and follow the gesture in local variables, while the state holds just what has
 * to be drawn. A pull that is let go far enough down and a press of the button end in the same
 * refresh. From then on the parent's refreshing flag keeps the indicator in view.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { ActivityIndicator } from 'react-native'
import { useReducedMotion } from 'react-native-reanimated'
import { Icon } from '@/components/icons/Icon'
import { Press } from '@/components/Press'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { onDomEvent } from '@/platform/dom-events'
import { points } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'

const REFRESH: Words = { en: 'Refresh', zh_cn: '刷新', zh_tw: '重新整理' }

/** The indicator comes down half as fast as the finger, in points. */
const REST = 60
/**
 * However far the finger goes, the indicator stops here, a little below the place where it rests.
 */
const FURTHEST = 84
const HIDDEN = -52

/** A pause after which the next turn of the mouse wheel is a new one. */
const WHEEL_PAUSE_MS = 150
/**
 * How long the indicator stays out after the wheel has called it, if nobody presses it.
 */
const SHOWN_MS = 2500

/** True when nothing between the touched element and the list is scrolled. */
function isAtTop(target: EventTarget | null, list: Element): boolean {
  // A target that is no element leaves nothing to climb from and counts as being at the top.
  let element = target instanceof Element ? target : null
  while (element && element !== list) {
    if (element.scrollTop > 0) return false
    element = element.parentElement
  }
  return true
}

interface Props {
  refreshing: boolean
  onRefresh?: () => void
  progressViewOffset?: number
  /** The list; the scroll view puts it in. */
  children?: ReactNode
}

/**
 * Pull to refresh for the browser. The indicator is a button, so that the keyboard reaches it; with
 * a mouse, turning the wheel further up at the top brings it out.
 */
export function RefreshControl({ refreshing, onRefresh, progressViewOffset = 0, children }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const say = useOwnWords()
  const still = useReducedMotion()
  const list = useRef<HTMLDivElement>(null)
  /** How far the finger has drawn the indicator down; null without a finger. */
  const [pull, setPull] = useState<number | null>(null)
  const [calledOut, setCalledOut] = useState(false)
  const [focused, setFocused] = useState(false)

  const refresh = () => {
    setCalledOut(false)
    // While a refresh is running, a second pull or press does not start another.
    if (!refreshing) onRefresh?.()
  }
  // The listeners below are attached once and would go on calling the refresh of the first render,
  // with its old props. They go through this ref, which is renewed after every render.
  const latestRefresh = useRef(refresh)
  useEffect(() => {
    latestRefresh.current = refresh
  })

  useEffect(() => {
    const view = list.current
    if (!view) return
    // Null means that no pull is being followed, either because no finger is down or because this
    // touch scrolls.
    let start: number | null = null
    let drawn = 0
    let wheelTurnedAt = 0
    let hiding: ReturnType<typeof setTimeout> | undefined

    const letGo = () => {
      // Letting go refreshes from 60 on, which is 120 pixels of finger. The indicator then goes
      // back, unless something else holds it out.
      if (drawn >= REST) latestRefresh.current()
      start = null
      drawn = 0
      setPull(null)
    }
    const stops = [
      onDomEvent(view, 'touchstart', ({ touches, target }) => {
        // Two fingers, or a list that is scrolled down, do not begin a pull.
        const finger = touches.length === 1 ? touches[0] : undefined
        start = finger && isAtTop(target, view) ? finger.clientY : null
      }),
      onDomEvent(view, 'touchmove', (event) => {
        const finger = event.touches[0]
        if (start === null || !finger) return
        // A finger that has moved 100 pixels down draws the indicator 50; from 168 pixels on it
        // stays at 84.
        drawn = Math.min(FURTHEST, (finger.clientY - start) / 2)
        if (drawn <= 0) {
          // The finger goes the other way: it scrolls.
          start = null
          drawn = 0
          setPull(null)
          return
        }
        // Keeps the browser from scrolling along with the pull.
        if (event.cancelable) event.preventDefault()
        setPull(drawn)
      }),
      onDomEvent(view, 'touchend', letGo),
      onDomEvent(view, 'touchcancel', () => {
        // Set to zero first, so that a touch the system has broken off does not refresh.
        drawn = 0
        letGo()
      }),
      onDomEvent(view, 'wheel', ({ deltaY, target, timeStamp }) => {
        // Each wheel event moves the time on, so a long spin counts as one turn however long it
        // lasts. Events at 1000, 1100 and 1200 ms are one turn, and the last part of a spin that
        // reaches the top does not bring the indicator out.
        const newTurn = timeStamp - wheelTurnedAt > WHEEL_PAUSE_MS
        wheelTurnedAt = timeStamp
        if (deltaY > 0) setCalledOut(false)
        if (deltaY >= 0 || !newTurn || !isAtTop(target, view)) return
        // Drops the timer of an earlier turn, which would otherwise put the indicator away too
        // soon.
        clearTimeout(hiding)
        hiding = setTimeout(() => setCalledOut(false), SHOWN_MS)
        setCalledOut(true)
      }),
    ]
    return () => {
      clearTimeout(hiding)
      for (const stop of stops) stop()
    }
  }, [])

  const resting = refreshing || calledOut || focused
  // Without an offset the indicator lies at -52 when hidden, at -52 + 60 = 8 when it rests, and at
  // -22 with a pull of 30. A pull goes before resting, so the finger leads even during a refresh.
  // The offset is left out while hidden, or it would push the indicator into view.
  const place = HIDDEN + (pull ?? (resting ? REST : 0)) + (pull || resting ? progressViewOffset : 0)

  return (
    <div ref={list} style={LIST}>
      {children}
      <div
        style={{
          ...INDICATOR,
          transform: `translate(-50%, ${place}px)`,
          transition: pull === null && !still ? 'transform 0.2s ease-out' : undefined,
        }}
      >
        <Press
          style={styles.disc}
          onPress={refresh}
          onFocus={({ currentTarget }) =>
            setFocused(
              currentTarget instanceof HTMLElement && currentTarget.matches(':focus-visible'),
            )
          }
          onBlur={() => setFocused(false)}
          accessibilityLabel={say(REFRESH)}
          aria-busy={refreshing}
          testID="list-refresh"
        >
          {refreshing ? (
            <ActivityIndicator color={colors.brandText} />
          ) : (
            <Icon
              name="refresh"
              size={22}
              color={colors.brandText}
              style={{
                transform: [{ rotate: `${(pull ?? REST) * 3}deg` }],
                opacity: pull !== null && pull < REST ? 0.5 : 1,
              }}
            />
          )}
        </Press>
      </div>
    </div>
  )
}

/**
 * The hidden overflow cuts off the indicator while it lies above the edge, and the relative
 * position makes this box the one it is placed in.
 */
const LIST = {
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minHeight: 0,
  position: 'relative',
  overflow: 'hidden',
} as const

/**
 * Its left edge is at the middle; the -50% in the transform moves it back by half its own width.
 */
const INDICATOR = { position: 'absolute', top: 0, left: '50%', zIndex: 1 } as const

const useStyles = createStyles(({ colors, dark }) => ({
  disc: {
    width: points(44),
    height: points(44),
    borderRadius: points(22),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: dark ? colors.entryInner : colors.card,
    boxShadow: dark ? '0 2px 10px rgba(0,0,0,0.5)' : '0 2px 10px rgba(20,30,50,0.16)',
  },
}))
