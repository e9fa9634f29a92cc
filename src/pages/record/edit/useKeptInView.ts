import { useRef } from 'react'
import type {
  LayoutChangeEvent,
  NativeScrollEvent,
  NativeSyntheticEvent,
  ScrollView,
} from 'react-native'

/** Keeps the row that is typed in between the edges of its scrolling list. */
export function useKeptInView() {
  const view = useRef<ScrollView>(null)
  const rows = useRef(new Map<number, { top: number; bottom: number }>())
  const place = useRef({ height: 0, offset: 0 })
  const focused = useRef<number>(undefined)

  const follow = () => {
    const row = focused.current === undefined ? undefined : rows.current.get(focused.current)
    const { height, offset } = place.current
    if (!row || height === 0) return
    const y = Math.min(row.top, Math.max(offset, row.bottom - height))
    if (Math.abs(y - offset) >= 0.5) view.current?.scrollTo({ y, animated: false })
  }
  return {
    scroller: {
      ref: view,
      scrollEventThrottle: 16,
      onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
        place.current.height = nativeEvent.layout.height
        follow()
      },
      onContentSizeChange: follow,
      onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
        place.current.offset = nativeEvent.contentOffset.y
      },
      // The finger leads now.
      onScrollBeginDrag: () => {
        focused.current = undefined
      },
    },
    row:
      (id: number) =>
      ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
        rows.current.set(id, { top: layout.y, bottom: layout.y + layout.height })
        follow()
      },
    focus: (id: number) => {
      focused.current = id
      follow()
    },
  }
}
