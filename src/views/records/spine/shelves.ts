import { scale } from '@/theme/scale'

export interface ShelfRow<T> {
  /** The section's place and that of the row's first book in it. */
  key: string
  /** Only on the first row of a section. */
  title?: string
  books: T[]
}

interface BookSection<T> {
  title: string
  data: readonly T[]
}

/** Sets the books on shelves, as many on each as have room; every section begins a new one. */
export function packShelves<T>(
  sections: readonly BookSection<T>[],
  shelfWidth: number,
  widthOf: (book: T) => number,
  gap: number,
): ShelfRow<T>[] {
  if (shelfWidth <= 0) return []
  const rows: ShelfRow<T>[] = []
  for (const [s, { title, data }] of sections.entries()) {
    let row: ShelfRow<T> | undefined
    let used = 0
    for (const [i, book] of data.entries()) {
      const width = Math.min(shelfWidth, widthOf(book))
      if (row && used + gap + width <= shelfWidth) {
        row.books.push(book)
        used += gap + width
        continue
      }
      row = { key: `${s}-${i}`, ...(i === 0 && { title }), books: [book] }
      rows.push(row)
      used = width
    }
  }
  return rows
}

/** How many books stand before each row. */
export function firstBooks(rows: readonly ShelfRow<unknown>[]): number[] {
  let count = 0
  return rows.map(({ books }) => {
    const first = count
    count += books.length
    return first
  })
}

/** Spines are laid out larger than they are drawn, so that small print fits on them. */
export const SIZE_RATIO = 0.7

export const BOARD_HEIGHT = scale(9)
export const SHELF_TOP = scale(14)
export const ROW_MARGIN = scale(36)
export const SIDE_INSET = scale(16)
export const SPINE_GAP = scale(1)

const RESERVED_HEIGHT = 50
const SHELVES_ON_SCREEN = 2
const FILL = 0.75
/** In points. Less has no room for titles; a low window shows fewer shelves instead. */
const LEAST_HEIGHT = 120

/** The measures of shelves in a view of this size, usually two of them to a screen. */
export function measureShelves(width: number, height: number, bottomInset: number) {
  const usableHeight = Math.max(0, height - RESERVED_HEIGHT - bottomInset)
  const perShelf = usableHeight / SHELVES_ON_SCREEN - ROW_MARGIN - scale(23)
  const tallest = Math.max(LEAST_HEIGHT, perShelf * FILL)
  return {
    shelfWidth: Math.max(0, width - 2 * SIDE_INSET),
    shelfHeight: tallest + SHELF_TOP,
    maxHeight: tallest / SIZE_RATIO,
  }
}
