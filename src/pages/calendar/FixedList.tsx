import {
  type ReactNode,
  type Ref,
  startTransition,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { ScrollView, View } from 'react-native'
import { useAppSize } from '@/theme/useAppSize'

interface FixedRow {
  offset: number
  height: number
}

export interface FixedListHandle {
  scrollTo(offset: number, animated: boolean): void
  /** Where it is scrolled to. */
  offset(): number
  /** 0 until it is laid out. */
  height(): number
}

interface FixedListProps<R extends FixedRow> {
  rows: readonly R[]
  /** High rows may draw only what of them lies between `top` and `bottom`. */
  renderRow: (row: R, index: number, top: number, bottom: number) => ReactNode
  /** Where it begins. */
  opening: number
  /** What the rows are about: those of another subject begin at their own opening. */
  subject: number
  /** The caller scrolls there slowly, so that what is in sight stays drawn. */
  glides: boolean
  /** Called once its height is known and when that changes, unless the user has scrolled since. */
  onReady: () => void
  bottomInset: number
  testID: string
  ref?: Ref<FixedListHandle>
}

/**
 * Rows whose heights are known before they are drawn, so that any place can be reached at once. What
 * is a screen away is drawn in pauses, which keeps scrolling smooth.
 */
export function FixedList<R extends FixedRow>({
  rows,
  renderRow,
  opening,
  subject,
  glides,
  onReady,
  bottomInset,
  testID,
  ref,
}: FixedListProps<R>) {
  const window = useAppSize().height
  const view = useRef<ScrollView>(null)
  const state = useRef({ offset: opening, placed: opening, height: 0, touched: false })
  const [start] = useState(opening)
  const [top, setTop] = useState(opening)
  const [margin, setMargin] = useState(0)
  // Other rows begin with what is in sight.
  const [known, setKnown] = useState({ rows, subject })
  if (known.rows !== rows) {
    setKnown({ rows, subject })
    setMargin(0)
    if (known.subject !== subject && !glides) setTop(opening)
  }

  useLayoutEffect(() => {
    // Browsers know no first offset.
    view.current?.scrollTo({ y: start, animated: false })
  }, [start])
  useEffect(() => {
    // Little by little, for all at once would hold up a tap.
    if (margin < window) startTransition(() => setMargin(Math.min(window, margin + window / 4)))
  }, [window, margin])

  useImperativeHandle(
    ref,
    () => ({
      scrollTo(offset, animated) {
        state.current.offset = offset
        state.current.placed = offset
        if (!animated) setTop(offset)
        view.current?.scrollTo({ y: offset, animated })
      },
      offset: () => state.current.offset,
      height: () => state.current.height,
    }),
    [],
  )

  const last = rows[rows.length - 1]
  const drawn = { top: top - margin, bottom: top + window + margin }
  return (
    <ScrollView
      ref={view}
      contentOffset={{ x: 0, y: start }}
      onLayout={({ nativeEvent: { layout } }) => {
        const { height, offset, placed, touched } = state.current
        if (layout.height === 0 || layout.height === height) return
        state.current.height = layout.height
        const stands = height === 0 ? !touched : Math.abs(offset - placed) < 1
        if (stands) onReady()
      }}
      onScrollBeginDrag={() => {
        state.current.touched = true
      }}
      onScroll={({ nativeEvent: { contentOffset } }) => {
        state.current.offset = contentOffset.y
        if (Math.abs(contentOffset.y - top) > window / 4) {
          startTransition(() => setTop(contentOffset.y))
        }
      }}
      scrollEventThrottle={16}
      showsVerticalScrollIndicator={false}
      testID={testID}
    >
      <View style={{ height: last.offset + last.height + bottomInset }}>
        {rows.map((row, index) => {
          const { offset, height } = row
          const isNear = offset + height > drawn.top && offset < drawn.bottom
          return (
            isNear && (
              <View key={index} style={[ROW, { top: offset, height }]}>
                {renderRow(row, index, drawn.top - offset, drawn.bottom - offset)}
              </View>
            )
          )
        })}
      </View>
    </ScrollView>
  )
}

const ROW = { position: 'absolute', left: 0, right: 0 } as const
