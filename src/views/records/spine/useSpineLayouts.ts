/*
 * Hands out a function that gives a record its spine layout and remembers it by the record object.
 * A new object for the same book is therefore measured again, while one changed in place keeps its
 * old spine. A change of shelf, fonts or bookmark setting replaces the function together with its
 * memory.
 */
import { useMemo } from 'react'
import { useTheme } from '@/theme/styles'
import type { RecordItem } from '@/views/records/record-item'
import { SIZE_RATIO } from './shelves'
import { getSpineLayout, type SpineLayout } from './spine-layout'

/** The first one who is named. */
export const authorOf = ({ info, author }: RecordItem): string =>
  (info?.author ?? author).map((name) => name.trim()).find(Boolean) ?? ''

/** Gives each book its spine, worked out once for as long as the shelves and fonts are the same. */
export function useSpineLayouts(shelfWidth: number, maxHeight: number, showBookmark: boolean) {
  // Taken apart into numbers, so that a new theme object with equal fonts does not throw the
  // layouts away.
  const { body, label } = useTheme().fonts
  const { fontSize, lineHeight } = body
  const { fontSize: smallSize, lineHeight: smallHeight } = label
  return useMemo(() => {
    const layouts = new WeakMap<RecordItem, SpineLayout>()
    const options = {
      maxWidth: Math.max(1, shelfWidth),
      maxHeight,
      titleFont: { fontSize, lineHeight },
      authorFont: { fontSize: smallSize, lineHeight: smallHeight },
      minimumFontSize: smallSize,
      sizeRatio: SIZE_RATIO,
      showBookmark,
    }
    return (book: RecordItem): SpineLayout => {
      let layout = layouts.get(book)
      if (!layout) {
        layout = getSpineLayout(book, authorOf(book), options)
        layouts.set(book, layout)
      }
      return layout
    }
  }, [shelfWidth, maxHeight, fontSize, lineHeight, smallSize, smallHeight, showBookmark])
}
