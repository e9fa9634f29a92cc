import { type ReactNode, useRef } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import Animated, { useReducedMotion } from 'react-native-reanimated'
import { useText } from '@/i18n/i18n'
import { useSlider } from '@/kit/useSlider'
import { noteUse } from '@/platform/focus'
import { createStyles } from '@/theme/styles'

const LONG_PRESS_MS = 350
const KEY_STEPS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 }

interface Props {
  row: number
  name: string
  keysMove: boolean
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
  name,
  keysMove,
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
  const still = useReducedMotion()
  const view = useRef<View>(null)
  const mover = useRef<View>(null)

  const slider = useSlider({
    area: view,
    keys: KEY_STEPS,
    takes: ({ altKey, target }) => {
      const onMover: unknown = mover.current
      return keysMove && (altKey || target === onMover)
    },
    moveBy: (rows) => {
      noteUse(mover.current)
      moveBy(rows)
    },
    label: `${name}, ${t('list_place')}`,
    min: 1,
    max: count,
    value: row + 1,
    text: `${row + 1} / ${count}`,
  })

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
      {keysMove && (
        <View
          {...slider}
          ref={mover}
          style={StyleSheet.absoluteFill}
          pointerEvents="none"
          accessibilityActions={[
            { name: 'increment', label: t('entry_down') },
            { name: 'decrement', label: t('entry_up') },
          ]}
          testID={`sortable-row-${row}`}
        />
      )}
    </Animated.View>
  )
}

const useStyles = createStyles(() => ({
  content: { flex: 1, cursor: 'auto' },
  lifted: { opacity: 0 },
}))
