/*
 * Lays tickets out in a masonry list whose columns follow the measured width of the wall. That
 * width gives gap, insets and columns, and these, with the sections and the progress setting, give
 * the list items. The same column width goes into building the items and drawing the cards, so the
 * two agree. A tap opens the record, a long press offers its actions, and scrolling is reported to
 * two hooks that share the list ref.
 */
import { FlashList, type FlashListRef } from '@shopify/flash-list'
import { useAtomValue } from 'jotai'
import { useMemo, useRef, useState } from 'react'
import { type LayoutChangeEvent, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { useListTop } from '@/kit/lists/useListTop'
import { useReadingOrder } from '@/kit/lists/useReadingOrder'
import { TouchContext } from '@/state/hand-over'
import { userSettingAtom } from '@/state/user-setting'
import { scale } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import type { RecordViewProps } from '@/views/records/EntryList'
import { ListEmptyView } from '@/views/records/ListEmptyView'
import { showRecordActionSheet } from '@/views/records/quick-sheet'
import { openRecord } from '@/views/records/RowFrame'
import { SectionHeader } from '@/views/records/SectionHeader'
import { useRecordUpdate } from '@/views/records/useRecordUpdate'
import { useTurning } from '@/views/records/useTurning'
import { MovieTicketCard } from './MovieTicketCard'
import {
  buildTicketListItems,
  measureWall,
  type TicketCard,
  type TicketListItem,
} from './ticket-list'

interface Props extends RecordViewProps {
  /** The colour that the tickets hang on. */
  fadeBackground?: string
}

/** Room for what floats over the end of the list. */
const FOOT = scale(100)
const DRAW_AHEAD = scale(600)
/** A screenful at once. */
const FIRST_DRAW = { initialDrawBatchSize: 13 }

/** Films, series or shows as a wall of paper tickets. */
export function MovieTicketWall({
  sections,
  refreshing,
  emptyText,
  emptyAction,
  hideSectionHeader,
  fadeBackground,
  ref,
}: Props) {
  const styles = useStyles()
  const theme = useTheme()
  const canvasColor = fadeBackground ?? theme.colors.pageBackground
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const { progressBarMode } = useAtomValue(userSettingAtom)
  const updateRecord = useRecordUpdate()
  const appWidth = useAppSize().width
  // The app's width serves for the first drawing, until the layout event brings the width of the
  // wall itself.
  const [width, setWidth] = useState(appWidth)
  const list = useRef<FlashListRef<TicketListItem>>(null)
  useReadingOrder(list)
  const top = useListTop(list, ref)

  const { gap, sideInset, columnCount, columnWidth } = measureWall(width)
  const notePlace = useTurning(list, columnCount)
  // Built again only when one of these values changes, so scrolling or a new canvas colour leaves
  // the items as they are.
  const entries = useMemo(
    () =>
      buildTicketListItems(sections, {
        columnWidth,
        columnCount,
        hideSectionHeader,
        progressBarMode,
      }),
    [sections, columnWidth, columnCount, hideSectionHeader, progressBarMode],
  )

  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    // A width of zero is passed over, and the last usable one stays, so the columns are not worked
    // out for a wall without room.
    if (layout.width > 0) setWidth(layout.width)
  }
  const open = ({ movie }: TicketCard) => {
    // While the touch context holds something, a tap opens nothing. The long press below has no
    // such condition.
    if (!TouchContext.current) openRecord(movie)
  }
  const offer = ({ movie }: TicketCard) => showRecordActionSheet(movie, updateRecord, t)
  return (
    <View style={styles.wall} onLayout={measure}>
      <FlashList
        ref={list}
        data={entries}
        renderItem={({ item }) =>
          item.kind === 'header' ? (
            <View style={[styles.header, { paddingHorizontal: gap / 2 }]}>
              <SectionHeader title={item.title} />
            </View>
          ) : (
            <View style={[styles.place, { paddingBottom: gap }]}>
              <MovieTicketCard
                card={item}
                width={columnWidth}
                dark={theme.dark}
                canvasColor={canvasColor}
                onPress={open}
                onLongPress={offer}
              />
            </View>
          )
        }
        keyExtractor={({ key }) => key}
        getItemType={({ kind }) => kind}
        masonry
        numColumns={columnCount}
        overrideItemLayout={(layout, { kind }) => {
          // A header takes the whole row, so with three columns its span is 3, while a ticket
          // keeps to one column.
          layout.span = kind === 'header' ? columnCount : 1
        }}
        extraData={[theme, columnWidth, canvasColor]}
        drawDistance={DRAW_AHEAD}
        overrideProps={FIRST_DRAW}
        {...top}
        onScroll={(event) => {
          // This handler stands after the spread of top and so replaces the onScroll in there. It
          // has to be called by hand, or useListTop would no longer hear of scrolling.
          top.onScroll(event)
          notePlace(event.nativeEvent.contentOffset.y)
        }}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={{
          flexGrow: entries.length === 0 ? 1 : 0,
          paddingTop: scale(4),
          paddingHorizontal: sideInset,
          paddingBottom: FOOT + bottom,
        }}
        ListEmptyComponent={
          <ListEmptyView text={emptyText} refreshing={refreshing}>
            {emptyAction}
          </ListEmptyView>
        }
        testID="movie-tickets-masonry"
      />
    </View>
  )
}

/**
 * The wall fills its parent, which gives the layout event a width to report even before there are
 * entries. Tickets are centred in their columns.
 */
const useStyles = createStyles(() => ({
  wall: { flex: 1 },
  header: { paddingBottom: scale(4) },
  place: { alignItems: 'center' },
}))
