import {
  type ReactNode,
  Suspense,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { type NativeScrollEvent, type NativeSyntheticEvent, ScrollView, View } from 'react-native'
import type { SharedValue } from 'react-native-reanimated'
import { LazyPlaceholder } from '@/kit/lists/LazyPlaceholder'
import { setInert } from '@/platform/inert'
import { TouchContext } from '@/state/hand-over'
import { useAppSize } from '@/theme/useAppSize'

const SWIPE_RUNS_OUT_MS = 400

interface Props<T> {
  pages: readonly T[]
  chosen: number
  onChoose: (index: number) => void
  renderPage: (page: T) => ReactNode
  /** Follows the swipe: 0.5 is half way from the first page to the second. */
  place?: SharedValue<number>
}

/** Pages side by side that are swiped; each is built when it first comes into sight. */
export function TabPager<T extends { key: string }>({
  pages,
  chosen,
  onChoose,
  renderPage,
  place: told,
}: Props<T>) {
  const scroller = useRef<ScrollView>(null)
  const { width } = useAppSize()
  const [built, setBuilt] = useState<ReadonlySet<string>>(new Set())
  /** Where the scroller stands; a swipe is there before the owner knows of it. */
  const shown = useRef(0)
  /** While it is set the scroller stays where the owner sent it: a swipe that runs out would carry it on. */
  const held = useRef<object>(null)

  const build = (...indexes: number[]) => {
    const keys = indexes.map((index) => pages[index]?.key).filter((key) => key !== undefined)
    if (keys.some((key) => !built.has(key))) setBuilt(new Set([...built, ...keys]))
  }
  build(chosen)

  const align = () => scroller.current?.scrollTo({ x: shown.current * width, animated: false })
  const hold = () => {
    const own = {}
    held.current = own
    const release = () => {
      if (held.current === own) held.current = null
    }
    // A busy page hears of a swipe's end with its next frame only, however long ago that was.
    setTimeout(() => requestAnimationFrame(release), SWIPE_RUNS_OUT_MS)
    align()
  }
  const goTo = useEffectEvent((index: number) => {
    if (index === shown.current) return
    shown.current = index
    hold()
  })
  useEffect(() => goTo(chosen), [chosen])
  // Browsers follow the page that was shown when pages change their width or their order.
  const keepPlace = useEffectEvent(hold)
  const order = pages.map(({ key }) => key).join()
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when one of them has changed
  useLayoutEffect(() => keepPlace(), [width, order])

  const takeScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const place = nativeEvent.contentOffset.x / width
    told?.set(place)
    const nearest = Math.round(place)
    const rests = Math.abs(place - nearest) < 0.01
    TouchContext.current = !rests
    if (held.current) {
      if (Math.abs(place - shown.current) > 0.002) hold()
      return
    }
    build(Math.floor(place + 0.01), Math.ceil(place - 0.01))
    if (nearest === shown.current) return
    shown.current = nearest
    onChoose(nearest)
  }

  return (
    <ScrollView
      ref={scroller}
      horizontal
      pagingEnabled
      bounces={false}
      showsHorizontalScrollIndicator={false}
      scrollEventThrottle={16}
      onTouchStart={() => {
        held.current = null
      }}
      onScroll={takeScroll}
      onMomentumScrollEnd={takeScroll}
      contentContainerStyle={FULL_HEIGHT}
      testID="tab-pager"
    >
      {pages.map((page, index) => (
        <View
          key={page.key}
          ref={(view) => setInert(view, index !== chosen)}
          style={[{ width }, ONE_AT_A_TIME]}
          aria-hidden={index !== chosen}
        >
          <Suspense fallback={<LazyPlaceholder />}>
            {built.has(page.key) ? renderPage(page) : <LazyPlaceholder />}
          </Suspense>
        </View>
      ))}
    </ScrollView>
  )
}

const FULL_HEIGHT = { height: '100%' } as const
/** Browsers would let a strong swipe pass several pages. */
const ONE_AT_A_TIME: object = { height: '100%', scrollSnapAlign: 'start', scrollSnapStop: 'always' }
