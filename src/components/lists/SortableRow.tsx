import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import Animated, { useReducedMotion } from 'react-native-reanimated'
import { useText } from '@/i18n/i18n'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { onDomEvent } from '@/platform/dom-events'
import { createStyles } from '@/theme/styles'

const PLACE: Words = { en: 'Place in the list', zh_cn: '列表中的位置', zh_tw: '列表中的位置' }
const LONG_PRESS_MS = 350
const KEY_STEPS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 }

interface Props {
  row: number
  count: number
  /** In points. */
  height: number
  /** By how many rows it makes way for the lifted one. */
  shift: number
  /** True while any row is in the air. */
  dragging: boolean
  /** True for the row that is in the air itself. */
  lifted: boolean
  lift: () => void
  moveBy: (rows: number) => void
  children: ReactNode
}

/** A row that a long press lifts, and that arrow keys and screen readers move up and down. */
export function SortableRow({
  row,
  count,
  height,
  shift,
  dragging,
  lifted,
  lift,
  moveBy,
  children,
}: Props) {
  const styles = useStyles()
  const t = useText()
  const say = useOwnWords()
  const still = useReducedMotion()
  const view = useRef<View>(null)
  const mover = useRef<View>(null)

  const takeKey = useEffectEvent((event: KeyboardEvent) => {
    const step = KEY_STEPS[event.key]
    const onMover: unknown = mover.current
    if (!step || !(event.altKey || event.target === onMover)) return
    event.preventDefault()
    moveBy(step)
  })
  useEffect(() => onDomEvent(view.current, 'keydown', (event) => takeKey(event)), [])

  // After the drop the rows stand in their new order, so the way they made ends without a move.
  const duration = dragging && !still ? '150ms' : '0ms'
  return (
    <Animated.View
      ref={view}
      style={{
        height,
        transform: [{ translateY: shift * height }],
        transitionProperty: 'transform',
        transitionDuration: duration,
      }}
    >
      <Pressable
        style={[styles.content, lifted && styles.lifted]}
        onLongPress={lift}
        delayLongPress={LONG_PRESS_MS}
        accessible={false}
        tabIndex={-1}
      >
        {children}
      </Pressable>
      <View
        ref={mover}
        style={StyleSheet.absoluteFill}
        pointerEvents="none"
        tabIndex={0}
        accessible
        role="slider"
        accessibilityLabel={say(PLACE)}
        aria-valuemin={1}
        aria-valuemax={count}
        aria-valuenow={row + 1}
        aria-valuetext={`${row + 1} / ${count}`}
        accessibilityActions={[
          { name: 'increment', label: t('entry_down') },
          { name: 'decrement', label: t('entry_up') },
        ]}
        onAccessibilityAction={({ nativeEvent }) =>
          moveBy(nativeEvent.actionName === 'increment' ? 1 : -1)
        }
        testID={`sortable-row-${row}`}
      />
    </Animated.View>
  )
}

const useStyles = createStyles(() => ({
  content: { flex: 1, cursor: 'auto' },
  lifted: { opacity: 0 },
}))
