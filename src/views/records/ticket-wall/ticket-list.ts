/*
 * Works out the measures of the ticket wall and flattens the sections of a record into one list of
 * headers and tickets. measureWall turns a width into columns, and the column width then fixes one
 * poster height for all tickets of a list. Each ticket gets its words, dates and progress resolved
 * up front, so drawing it needs no more parsing. Colours are chosen in list order, since each
 * choice looks back at earlier ones.
 */
import { scale } from '@/theme/scale'
import type { RowProgress } from '@/views/records/progress'
import type { RecordItem, RecordSection } from '@/views/records/record-item'
import { choosePalette } from './palettes'
import {
  type MovieCredits,
  parseTicketDate,
  resolveMovieCredits,
  resolveTicketProgress,
  resolveTicketRating,
  resolveTicketTitle,
  type TicketDate,
} from './ticket-words'

/** Height by width. */
const COVER_ASPECT_RATIO = 43 / 30
/** Between a poster and the sides of its ticket, in layout units. */
export const COVER_PADDING_HORIZONTAL = 5
const SIDE_INSET = 8
const GAP = 6
const NARROWEST_WALL = 240
const NARROWEST_COLUMN = 80
const WIDE = 600

interface TicketHeader {
  kind: 'header'
  key: string
  title: string
}

/** All that a ticket prints. */
export interface TicketCard extends MovieCredits {
  kind: 'ticket'
  key: string
  movie: RecordItem
  paletteIndex: number
  coverHeight: number
  title: string
  /** Of the round that the ticket stands for. */
  etime: TicketDate | null
  stime: TicketDate | null
  /** In stars. */
  rating: number | null
  shua: number
  progress: RowProgress | null
}

export type TicketListItem = TicketHeader | TicketCard

interface WallOptions {
  columnWidth: number
  columnCount?: number
  coverPaddingHorizontal?: number
  hideSectionHeader?: boolean
  progressBarMode?: number
}

export const getTicketColumnCount = (width: number): 3 | 5 => (width >= WIDE ? 5 : 3)

export function getTicketCoverHeight(
  columnWidth: number,
  coverPaddingHorizontal = scale(COVER_PADDING_HORIZONTAL),
): number {
  const width = Math.max(NARROWEST_COLUMN, columnWidth)
  // A padding that is not finite or is negative counts as 0; NaN would otherwise spread into the
  // height.
  const inset = Number.isFinite(coverPaddingHorizontal) ? Math.max(0, coverPaddingHorizontal) : 0
  return Math.round(Math.max(1, width - 2 * inset) * COVER_ASPECT_RATIO)
}

/** How tickets hang on a wall of this width, in points. */
export function measureWall(width: number) {
  const gap = scale(GAP)
  // Every column gives up a whole gap below, half of it for either side, so the outer halves are
  // taken off the inset here.
  const sideInset = Math.max(0, scale(SIDE_INSET) - gap / 2)
  const room = Math.max(NARROWEST_WALL, width - 2 * sideInset)
  // Counted from the room between the insets, so a screen slightly wider than 600 can still get
  // three columns.
  const columnCount = getTicketColumnCount(room)
  const columnWidth = Math.max(NARROWEST_COLUMN, Math.floor(room / columnCount - gap))
  return { gap, sideInset, columnCount, columnWidth }
}

/** The record as one list of headers and tickets, in which neighbours differ in colour. */
export function buildTicketListItems(
  sections: readonly RecordSection[],
  {
    columnWidth,
    columnCount = 3,
    coverPaddingHorizontal,
    hideSectionHeader = false,
    progressBarMode,
  }: WallOptions,
): TicketListItem[] {
  const columns = Math.max(1, columnCount)
  const coverHeight = getTicketCoverHeight(columnWidth, coverPaddingHorizontal)
  const entries: TicketListItem[] = []
  // Kept across sections, so the first tickets of a section also avoid the colours at the end of
  // the one before.
  const palettes: number[] = []
  for (const [s, { title, data }] of sections.entries()) {
    if (data.length > 0 && title && !hideSectionHeader) {
      entries.push({ kind: 'header', key: `header-${title}-${s}`, title })
    }
    for (const [i, movie] of data.entries()) {
      const shua = Number(movie.shua) || 0
      // The two before it, and the one that most likely hangs above it.
      const neighbours = [1, 2, columns].map((back) => palettes[palettes.length - back])
      // Section and position are part of the text, so the same work listed twice starts from
      // different hashes, and a ticket that moves may change colour.
      const paletteIndex = choosePalette(`pal:${movie.id ?? ''}:${shua}:${s}:${i}`, neighbours)
      palettes.push(paletteIndex)
      // Section and position keep keys unique when a work repeats. The rating falls back with ??
      // because 0 is a valid code.
      entries.push({
        kind: 'ticket',
        key: `${movie.id || i}-${shua}-${s}-${i}`,
        movie,
        paletteIndex,
        coverHeight,
        title: resolveTicketTitle(movie),
        ...resolveMovieCredits(movie),
        etime: parseTicketDate(movie.etime),
        stime: parseTicketDate(movie.stime),
        rating: resolveTicketRating(movie.info?.thumb ?? movie.thumb),
        shua,
        progress: resolveTicketProgress(movie, progressBarMode),
      })
    }
  }
  return entries
}
