/*
 * Wraps the list in a clipped frame and slides a round button down over its top edge. `usePull`
 * watches the frame and reports how far it is pulled, or null when no pull is under way; that
 * distance, or else the reasons to show the button at rest, gives one number, `place`, from which
 * position, turn and opacity of the icon follow. Pulling and pressing both end in `refresh`.
 */
import { type ReactNode, useRef, useState } from 'react'
import { useReducedMotion } from 'react-native-reanimated'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { createStyles, useTheme } from '@/theme/styles'
import { FAR_ENOUGH, usePull } from './usePull'

/** Above the list, with its shadow. */
const HIDDEN = -56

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
  const t = useText()
  const still = useReducedMotion()
  const frame = useRef<HTMLDivElement>(null)
  const [focused, setFocused] = useState(false)

  // A pull or press during a running refresh is dropped, so `onRefresh` isn't called twice for one
  // load.
  const refresh = () => {
    if (!refreshing) onRefresh?.()
  }
  const { pull, calledOut } = usePull(frame, refresh)
  const shown = refreshing || calledOut || focused
  // A pull of 0 still counts as a pull, hence `??`. The offset is added only once `place` is not
  // 0: with an offset of 20, rest stays at -56, while a pull of 30 gives -56 + 30 + 20 = -6.
  const place = pull ?? (shown ? FAR_ENOUGH : 0)

  return (
    <div ref={frame} style={FRAME}>
      <div
        style={{
          ...INDICATOR,
          transform: `translate(-50%, ${HIDDEN + place + (place && progressViewOffset)}px)`,
          transition: pull === null && !still ? 'transform 0.2s ease-out' : undefined,
        }}
      >
        <Press
          style={styles.disc}
          onPress={refresh}
          onFocus={({ currentTarget }) => setFocused(isFocusedByKey(currentTarget))}
          onBlur={() => setFocused(false)}
          accessibilityLabel={t('list_refresh')}
          aria-busy={refreshing}
          testID="list-refresh"
        >
          {refreshing ? (
            <Spinner color={colors.brandText} />
          ) : (
            <Icon
              name="refresh"
              size={22}
              color={colors.brandText}
              style={{
                transform: [{ rotate: `${place * 3}deg` }],
                opacity: place < FAR_ENOUGH ? 0.5 : 1,
              }}
            />
          )}
        </Press>
      </div>
      {children}
    </div>
  )
}

/**
 * A mouse click focuses the button too, but must not keep it out after the refresh; browsers match
 * `:focus-visible` for focus that came by key.
 */
const isFocusedByKey = (target: unknown): boolean =>
  target instanceof HTMLElement && target.matches(':focus-visible')

/**
 * `overflow` hides the button while it waits above the edge, and `minHeight: 0` lets the frame get
 * smaller than its rows, so that the list inside can scroll.
 */
const FRAME = {
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minHeight: 0,
  position: 'relative',
  overflow: 'hidden',
} as const

const INDICATOR = { position: 'absolute', top: 0, left: '50%', zIndex: 1 } as const

const useStyles = createStyles(({ colors, dark }) => ({
  disc: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: dark ? colors.entryInner : colors.card,
    boxShadow: dark ? '0 2px 10px rgba(0,0,0,0.5)' : '0 2px 10px rgba(20,30,50,0.16)',
  },
}))
