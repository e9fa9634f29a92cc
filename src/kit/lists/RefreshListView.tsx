import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list'
import { type Ref, useImperativeHandle, useRef } from 'react'
import { Loading } from '@/kit/Loading'
import { EmptyView } from './EmptyView'
import { ListFoot } from './ListFoot'
import { LoadAgain } from './LoadAgain'
import { RefreshControl } from './RefreshControl'
import { footOf, type RefreshState } from './refresh'
import { useEndWatch } from './useEndWatch'
import { type LoadHandler, useLoads } from './useLoads'
import { useReadingOrder } from './useReadingOrder'

type Own =
  | 'ListFooterComponent'
  | 'onContentSizeChange'
  | 'onEndReached'
  | 'onLayout'
  | 'onRefresh'
  | 'onTouchMove'
  | 'onTouchStart'
  | 'refreshControl'
  | 'refreshing'

interface RefreshListViewProps<T> extends Omit<FlashListProps<T>, Own> {
  /** What the owner says about the data; turning it to "Refreshing" calls `onHeaderRefresh`. */
  state: RefreshState
  /** Loads all anew, or the next page. Their promise tells when that is done. */
  onHeaderRefresh?: LoadHandler
  onFooterRefresh?: LoadHandler
  /** Whether a finger can refresh it, too. */
  pullable?: boolean
  /** Shown without data, unless they could not be loaded; "empty" by default. */
  ListEmptyText?: string
  ref?: Ref<FlashListRef<T> | null>
}

/** A list that is refreshed by pulling it down and loads its next page when its end comes near. */
export function RefreshListView<T>({
  state,
  onHeaderRefresh,
  onFooterRefresh,
  pullable = true,
  ListEmptyText,
  ListEmptyComponent,
  contentContainerStyle,
  onScroll,
  ref,
  ...props
}: RefreshListViewProps<T>) {
  const list = useRef<FlashListRef<T>>(null)
  useImperativeHandle<FlashListRef<T> | null, FlashListRef<T> | null>(ref, () => list.current)

  const { data } = props
  const rows = data?.length ?? 0
  const { loads, take } = useLoads({ state, onHeaderRefresh, onFooterRefresh })
  const watch = useEndWatch(list, rows, () => take({ type: 'end' }))
  useReadingOrder(list, data)
  const refreshing = loads.running?.part === 'header'
  const waitsForFirst = rows === 0 && refreshing && !loads.running?.pulled

  return (
    <FlashList
      // New rows at the top are what a refresh is for; the list must not hold on to the old ones.
      maintainVisibleContentPosition={{ disabled: true }}
      {...props}
      {...watch}
      ref={list}
      onScroll={(event) => {
        watch.onScroll(event)
        onScroll?.(event)
      }}
      refreshControl={
        onHeaderRefresh && pullable ? (
          <RefreshControl
            refreshing={refreshing && !waitsForFirst}
            onRefresh={() => take({ type: 'pull' })}
            progressViewOffset={props.progressViewOffset}
          />
        ) : undefined
      }
      contentContainerStyle={[rows === 0 && { flexGrow: 1 }, contentContainerStyle]}
      ListEmptyComponent={
        waitsForFirst ? (
          <Loading />
        ) : (
          (ListEmptyComponent ??
          (state === 'Failure' ? (
            <LoadAgain load={() => take({ type: 'retry' })} />
          ) : (
            <EmptyView text={ListEmptyText} />
          )))
        )
      }
      ListFooterComponent={
        rows > 0 ? (
          <ListFoot foot={footOf(loads)} retry={() => take({ type: 'retry' })} />
        ) : undefined
      }
    />
  )
}
