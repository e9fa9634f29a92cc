import {
  type ComponentType,
  type ReactElement,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react'
import { FlatList, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, {
  useAnimatedReaction,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { onDomEvent } from '@/platform/dom-events'
import { giveFocus, leaveFocus } from '@/platform/focus'
import { tapLightly } from '@/platform/haptics'
import { createStyles } from '@/theme/styles'
import { clamp } from '@/utils/numbers'
import { SortableRow } from './SortableRow'
import { dropIndex, edgeScroll, makeWay, moveRow, revealRow } from './sorting'

interface Props<T> {
  data: readonly T[]
  renderItem: (info: { item: T; index: number }) => ReactElement | null
  /** The height of every row, in points. */
  itemHeight: number
  keyExtractor: (item: T, index: number) => string
  /** What a screen reader calls the row. */
  nameOf: (item: T) => string
  /** Whether keys and screen readers move rows as well; not while a list is only looked at. */
  keysMove?: boolean
  /** Gets the whole list in its new order. */
  onSortEnd: (list: T[]) => void
  /** Leaves out the margins at the list's sides. */
  isEdit?: boolean
  ListEmptyComponent?: ComponentType | ReactElement | null
  testID?: string
}

const LANDING = { duration: 150 }
/** Browsers would follow a row that goes far away; phones do not know the style. */
const STAYS: object = { overflowAnchor: 'none' }

const NOTHING = { key: '', row: -1, finger: 0, scroll: 0 }

/** A list whose rows are lifted by a long press and dropped at another place. */
export function SortableFlatList<T>({
  data,
  renderItem,
  itemHeight,
  keyExtractor,
  nameOf,
  keysMove = true,
  onSortEnd,
  isEdit = false,
  ListEmptyComponent,
  testID,
}: Props<T>) {
  const styles = useStyles()
  const area = useRef<View>(null)
  const list = useRef<FlatList<T>>(null)
  const height = useRef(0)
  const count = data.length
  /** The row in the air and the place that the others have made for it. */
  const [drag, setDrag] = useState<{ key: string; to: number } | null>(null)
  /** Rows can come and go while one is in the air. */
  const placeOf = (key: string, rows: readonly T[]) =>
    rows.findIndex((item, index) => keyExtractor(item, index) === key)
  const lifted = drag ? placeOf(drag.key, data) : -1

  const touching = useSharedValue(false)
  const finger = useSharedValue(0)
  const scroll = useSharedValue(0)
  /** What was lifted, and where finger and list stood then. */
  const start = useSharedValue(NOTHING)
  /** The top of the lifted copy within the list's frame. */
  const top = useSharedValue(0)

  const lift = (item: T, row: number) => {
    // The finger may have left before the long press came through.
    if (!touching.get() || drag) return
    tapLightly()
    const key = keyExtractor(item, row)
    start.set({ key, row, finger: finger.get(), scroll: scroll.get() })
    top.set(row * itemHeight - scroll.get())
    setDrag({ key, to: row })
  }
  const makePlace = (to: number) => setDrag((current) => current && { ...current, to })
  const known = useRef(data)
  const land = (key: string, to: number) => {
    setDrag(null)
    const row = placeOf(key, known.current)
    if (row >= 0 && to !== row) onSortEnd(moveRow(known.current, row, to))
  }
  const reveal = (row: number) => {
    const offset = revealRow(row, itemHeight, scroll.get(), height.current)
    if (offset !== scroll.get()) list.current?.scrollToOffset({ offset, animated: false })
  }
  const moveBy = (row: number, rows: number) => {
    const to = clamp(row + rows, 0, count - 1)
    if (to === row || drag) return
    const focused = leaveFocus()
    onSortEnd(moveRow(data, row, to))
    requestAnimationFrame(() => {
      // Rows that change places lose the focus.
      giveFocus(focused)
      reveal(to)
    })
  }

  const showAdded = useEffectEvent(() => {
    const before = new Set(known.current.map(keyExtractor))
    known.current = data
    const added = data.findIndex((item, index) => !before.has(keyExtractor(item, index)))
    if (added >= 0 && before.size > 0 && !drag) reveal(added)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was just added is seen, wherever the list was
  useEffect(() => showAdded(), [data])

  /** Where the lifted row would land now; -1 without one. */
  const placeBelow = (): number => {
    'worklet'
    const { row, finger: from, scroll: scrolled } = start.get()
    const way = finger.get() - from + scroll.get() - scrolled
    return row < 0 ? -1 : dropIndex(row, way / itemHeight, count)
  }
  useAnimatedReaction(placeBelow, (to, before) => {
    if (to >= 0 && to !== before) scheduleOnRN(makePlace, to)
  })

  const dragging = drag !== null
  useEffect(() => {
    if (!dragging) return
    const end = Math.max(0, count * itemHeight - height.current)
    let frame = requestAnimationFrame(function scrollOn() {
      const step = touching.get() ? edgeScroll(finger.get(), height.current) : 0
      const offset = clamp(scroll.get() + step, 0, end)
      if (offset !== scroll.get()) {
        list.current?.scrollToOffset({ offset, animated: false })
        // The list reports it later than the next frame.
        scroll.set(offset)
      }
      frame = requestAnimationFrame(scrollOn)
    })
    // A browser would scroll the list with the finger that holds the row.
    const stopHolding = onDomEvent(area.current, 'touchmove', (event) => event.preventDefault())
    return () => {
      cancelAnimationFrame(frame)
      stopHolding()
    }
  }, [dragging, count, itemHeight, touching, finger, scroll])

  const hold = Gesture.Pan()
    .manualActivation(true)
    .onTouchesDown(({ allTouches }) => {
      touching.set(true)
      finger.set(allTouches[0]?.y ?? 0)
    })
    .onTouchesMove(({ allTouches }, manager) => {
      finger.set(allTouches[0]?.y ?? 0)
      const { row, finger: from, scroll: scrolled } = start.get()
      if (row < 0) return
      manager.activate()
      top.set(row * itemHeight - scrolled + finger.get() - from)
    })
    .onFinalize(() => {
      touching.set(false)
      const { key, row } = start.get()
      if (row < 0) return
      const to = placeBelow()
      start.set(NOTHING)
      top.set(
        withTiming(to * itemHeight - scroll.get(), LANDING, () => {
          scheduleOnRN(land, key, to)
        }),
      )
    })

  const follow = useAnimatedStyle(() => ({
    transform: [{ translateY: top.get() }, { scale: 1.02 }],
  }))
  const margins = !isEdit && styles.margins
  return (
    <GestureDetector gesture={hold} touchAction="pan-y" enableContextMenu={false}>
      <View
        ref={area}
        style={styles.area}
        onLayout={({ nativeEvent }) => {
          height.current = nativeEvent.layout.height
        }}
      >
        <FlatList
          ref={list}
          style={STAYS}
          data={data}
          extraData={drag}
          keyExtractor={keyExtractor}
          getItemLayout={(_data, index) => ({
            length: itemHeight,
            offset: itemHeight * index,
            index,
          })}
          renderItem={({ item, index }) => (
            <SortableRow
              row={index}
              name={nameOf(item)}
              keysMove={keysMove}
              count={count}
              height={itemHeight}
              shift={drag && lifted >= 0 ? makeWay(index, lifted, drag.to) : 0}
              dragging={dragging}
              lifted={lifted === index}
              lift={() => lift(item, index)}
              moveBy={(rows) => moveBy(index, rows)}
            >
              {renderItem({ item, index })}
            </SortableRow>
          )}
          onScroll={({ nativeEvent }) => scroll.set(nativeEvent.contentOffset.y)}
          scrollEventThrottle={16}
          scrollEnabled={!dragging}
          showsVerticalScrollIndicator={false}
          contentContainerStyle={margins}
          ListEmptyComponent={ListEmptyComponent}
          testID={testID}
        />
        {lifted >= 0 && (
          <Animated.View
            style={[styles.copy, margins, { height: itemHeight }, follow]}
            pointerEvents="none"
            aria-hidden
          >
            <View style={styles.card}>{renderItem({ item: data[lifted], index: lifted })}</View>
          </Animated.View>
        )}
      </View>
    </GestureDetector>
  )
}

const useStyles = createStyles(({ colors, dark }) => ({
  area: { flex: 1, overflow: 'hidden' },
  margins: { paddingHorizontal: 16 },
  copy: { position: 'absolute', left: 0, right: 0, top: 0 },
  card: {
    flex: 1,
    borderRadius: 14,
    backgroundColor: dark ? colors.entryInner : colors.card,
    boxShadow: dark ? '0 6px 20px rgba(0,0,0,0.6)' : '0 6px 20px rgba(20,30,50,0.18)',
  },
}))
