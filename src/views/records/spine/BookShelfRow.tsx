/*
 * Draws one shelf: an optional section title, the books side by side, and the board under them.
 * The row only arranges; which books stand here comes with the row, and the size of each spine
 * comes from the caller's layout function. The board is decoration, hidden from touches and from
 * screen readers.
 */
import { View } from 'react-native'
import { Gradient } from '@/kit/Gradient'
import { createStyles, useTheme } from '@/theme/styles'
import type { RecordItem } from '@/views/records/record-item'
import { SectionHeader } from '@/views/records/SectionHeader'
import { BookSpine } from './BookSpine'
import { Overlay } from './Overlay'
import grain from './shelf-grain.png'
import { BOARD_HEIGHT, ROW_MARGIN, SHELF_TOP, type ShelfRow, SPINE_GAP } from './shelves'
import type { SpineLayout } from './spine-layout'

interface Props {
  row: ShelfRow<RecordItem>
  hideSectionHeader: boolean
  /**
   * Includes the free space above the books, because padding counts within a set height. Spines
   * stand on the lower edge, so shorter ones leave their gap at the top.
   */
  shelfHeight: number
  /**
   * Asked once for each book whenever the row renders.
   */
  layoutForBook: (book: RecordItem) => SpineLayout
  showBookmark: boolean
}

/**
 * One place for each of the board's three colours, in the same order, so the two lists must stay
 * equally long. The first change of colour takes the upper 24 percent and the second the rest.
 */
const BOARD_STOPS = [0, 0.24, 1]

/** One shelf with its books; the first of a section stands under its title. */
export function BookShelfRow({
  row: { title, books },
  hideSectionHeader,
  shelfHeight,
  layoutForBook,
  showBookmark,
}: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <View style={styles.row} testID="book-spines-shelf">
      {title && !hideSectionHeader && <SectionHeader title={title} />}
      <View style={[styles.books, { height: shelfHeight }]} testID="book-spines-row">
        {books.map((book) => (
          <BookSpine
            // An earlier reading is a book of its own.
            key={`${book.id}_${book.shua}`}
            book={book}
            spine={layoutForBook(book)}
            showBookmark={showBookmark}
          />
        ))}
      </View>
      <View style={styles.board} pointerEvents="none" aria-hidden testID="book-spines-board">
        <Gradient
          colors={[colors.shelfTop, colors.shelfFace, colors.shelfBottom]}
          locations={BOARD_STOPS}
          towards="bottom"
          style={styles.wood}
        />
        <Overlay source={grain} tintColor={colors.shelfGrain} />
      </View>
    </View>
  )
}

/**
 * The wood lies outside the flow at the full height of the board. It repeats the rounded corners
 * because the board does not clip its children, which would otherwise show square corners.
 */
const useStyles = createStyles(({ dark }) => ({
  row: { marginBottom: ROW_MARGIN },
  books: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    justifyContent: 'center',
    gap: SPINE_GAP,
    paddingTop: SHELF_TOP,
  },
  board: {
    height: BOARD_HEIGHT,
    borderRadius: 2,
    boxShadow: dark ? '0 5px 9px rgba(0, 0, 0, 0.5)' : '0 5px 9px rgba(56, 33, 19, 0.26)',
  },
  wood: {
    position: 'absolute',
    top: 0,
    left: 0,
    width: '100%',
    height: BOARD_HEIGHT,
    borderRadius: 2,
  },
}))
