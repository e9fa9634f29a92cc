import { FlashList, type FlashListRef } from '@shopify/flash-list'
import { type ReactElement, type ReactNode, type Ref, useRef } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { SteadyCell } from '@/kit/lists/SteadyCell'
import { type RecordListRef, useListTop } from '@/kit/lists/useListTop'
import { useReadingOrder } from '@/kit/lists/useReadingOrder'
import { useTheme } from '@/theme/styles'
import { entryKey, type GridEntry, kindOf, type ListEntry } from './entries'
import { ListEmptyView } from './ListEmptyView'
import type { RecordSection } from './record-item'

/** What every way of showing the record takes. */
export interface RecordViewProps {
  sections: readonly RecordSection[]
  /** More may still come; shown while there is nothing. */
  refreshing?: boolean
  emptyText?: string
  /** Stands under the text. */
  emptyAction?: ReactNode
  hideSectionHeader?: boolean
  ref?: Ref<RecordListRef>
}

interface Props<T>
  extends Pick<RecordViewProps, 'refreshing' | 'emptyText' | 'emptyAction' | 'ref'> {
  entries: readonly T[]
  renderEntry: (entry: T) => ReactElement
}

/** Room for what floats over the end of the list. */
const FOOT = 100

/** A screenful at once; by itself the list would begin with two entries and measure after each few. */
const FIRST_DRAW = { initialDrawBatchSize: 16 }

/** The one list behind rows and covers: it draws only what is near the screen. */
export function EntryList<T extends ListEntry | GridEntry>({
  entries,
  renderEntry,
  refreshing,
  emptyText,
  emptyAction,
  ref,
}: Props<T>) {
  const theme = useTheme()
  const { bottom, left, right } = useSafeAreaInsets()
  const list = useRef<FlashListRef<T>>(null)
  useReadingOrder(list)
  const top = useListTop(list, ref)
  return (
    <FlashList
      ref={list}
      data={entries}
      renderItem={({ item }) => renderEntry(item)}
      keyExtractor={entryKey}
      CellRendererComponent={SteadyCell}
      // Other fonts make other heights.
      extraData={theme}
      getItemType={kindOf}
      overrideProps={FIRST_DRAW}
      {...top}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{
        flexGrow: entries.length === 0 ? 1 : 0,
        paddingLeft: 16 + left,
        paddingRight: 16 + right,
        paddingBottom: FOOT + bottom,
      }}
      ListEmptyComponent={
        <ListEmptyView text={emptyText} refreshing={refreshing}>
          {emptyAction}
        </ListEmptyView>
      }
      testID="record-list"
    />
  )
}
