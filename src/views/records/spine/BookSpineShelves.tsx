/*
 * Lays the books of the record list on shelves and draws them as a virtualised list of rows. The
 * measured box gives the shelf sizes, these give the layout function, and its widths decide which
 * books share a row. The same function goes to the rows for drawing, so packing and drawing start
 * from one layout. Until the first layout event the width is 0, which packs no rows. Scrolling
 * reports its offset to the turning hook, which also gets the number of books before each row.
 */
import { FlashList, type FlashListRef } from '@shopify/flash-list'
import { useAtomValue } from 'jotai'
import { useEffect, useImperativeHandle, useMemo, useRef, useState } from 'react'
import { type LayoutChangeEvent, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { SteadyCell } from '@/kit/lists/SteadyCell'
import { useReadingOrder } from '@/kit/lists/useReadingOrder'
import { userSettingAtom } from '@/state/user-setting'
import { scale } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'
import type { RecordViewProps } from '@/views/records/EntryList'
import { ListEmptyView } from '@/views/records/ListEmptyView'
import type { RecordItem } from '@/views/records/record-item'
import { useTurning } from '@/views/records/useTurning'
import { BookShelfRow } from './BookShelfRow'
import {
  firstBooks,
  measureShelves,
  packShelves,
  type ShelfRow,
  SIDE_INSET,
  SPINE_GAP,
} from './shelves'
import { hydrateSpineContrastCache } from './spine-contrast'
import { useSpineLayouts } from './useSpineLayouts'

/** Room for what floats over the end of the list. */
const FOOT = scale(100)
const DRAW_AHEAD = scale(600)
/** A screenful at once. */
const FIRST_DRAW = { initialDrawBatchSize: 3 }

/** Books with their spines to the front, on wooden shelves. */
export function BookSpineShelves({
  sections,
  emptyText,
  emptyAction,
  refreshing,
  hideSectionHeader = false,
  ref,
}: RecordViewProps) {
  const styles = useStyles()
  const theme = useTheme()
  const { bottom } = useSafeAreaInsets()
  const { progressBarMode = 1 } = useAtomValue(userSettingAtom)
  // A missing setting counts as 1, so ribbons are shown unless the mode is 0. Layouts and rows
  // must get the same answer, since a ribbon takes room from the texts.
  const showBookmark = progressBarMode !== 0
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 })
  const list = useRef<FlashListRef<ShelfRow<RecordItem>>>(null)
  useReadingOrder(list)
  useImperativeHandle(ref, () => ({
    scrollToTop: () => list.current?.scrollToOffset({ offset: 0, animated: false }),
  }))
  useEffect(() => {
    // Not awaited: a cover that asks before the load is done waits for that same load.
    hydrateSpineContrastCache()
  }, [])

  // If `scale` leaves numbers unchanged, a view of 500 by 850 with an inset of 20 has shelves 468
  // wide and books up to 248.25 tall as drawn.
  const { shelfWidth, shelfHeight, maxHeight } = measureShelves(width, height, bottom)
  const layoutForBook = useSpineLayouts(shelfWidth, maxHeight, showBookmark)
  const rows = useMemo(
    () => packShelves(sections, shelfWidth, (book) => layoutForBook(book).width, SPINE_GAP),
    [sections, shelfWidth, layoutForBook],
  )
  // Rows of 5, 4 and 6 books give 0, 5 and 9. The memo hands over the same array until the rows
  // change.
  const notePlace = useTurning(
    list,
    shelfWidth,
    useMemo(() => firstBooks(rows), [rows]),
  )

  // A new object would render again even with equal numbers, so the size is set only when it
  // differs.
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    if (layout.width !== width || layout.height !== height) {
      setSize({ width: layout.width, height: layout.height })
    }
  }
  // Books that wait for the first measurement are not missing.
  const isEmpty = sections.length === 0 || width > 0
  return (
    <View style={styles.page} onLayout={measure}>
      <FlashList
        ref={list}
        data={rows}
        keyExtractor={({ key }) => key}
        CellRendererComponent={SteadyCell}
        renderItem={({ item }) => (
          <BookShelfRow
            row={item}
            hideSectionHeader={hideSectionHeader}
            shelfHeight={shelfHeight}
            layoutForBook={layoutForBook}
            showBookmark={showBookmark}
          />
        )}
        getItemType={({ title }) => (title && !hideSectionHeader ? 'first' : 'further')}
        extraData={[theme, layoutForBook, hideSectionHeader]}
        drawDistance={DRAW_AHEAD}
        overrideProps={FIRST_DRAW}
        maintainVisibleContentPosition={{ disabled: true }}
        onScroll={({ nativeEvent }) => notePlace(nativeEvent.contentOffset.y)}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={{
          flexGrow: rows.length === 0 ? 1 : 0,
          paddingHorizontal: SIDE_INSET,
          paddingBottom: FOOT + bottom,
        }}
        ListEmptyComponent={
          isEmpty ? (
            <ListEmptyView text={emptyText} refreshing={refreshing}>
              {emptyAction}
            </ListEmptyView>
          ) : null
        }
        testID="book-spines-shelves"
      />
    </View>
  )
}

const useStyles = createStyles(() => ({ page: { flex: 1 } }))
