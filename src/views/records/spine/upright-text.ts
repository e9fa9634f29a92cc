/*
 * Sets the columns of a layout anew when their print is smaller than the least size: the
 * characters are taken apart, broken again at that size and cut off where the room ends.
 */
import { clamp } from '@/utils/numbers'
import type { SpineTextLayout } from './spine-text'

/** The columns in print that can be read; a text too long for it ends in dots. */
export function legibleColumns(
  { columns, maxLines, fontSize, lineHeight, width, height }: SpineTextLayout,
  least: number,
): Pick<SpineTextLayout, 'columns' | 'fontSize' | 'lineHeight'> {
  if (fontSize >= least) return { columns, fontSize, lineHeight }
  const leastLine = least * (lineHeight / fontSize)
  const perColumn = Math.max(1, Math.floor(height / leastLine))
  const count = clamp(Math.floor(width / leastLine), 1, maxLines)
  const characters = columns.join('\n').split('\n')
  const room = perColumn * count
  // The dots take the last place: 20 characters in a room of 16 become 15 and the dots.
  const shown = characters.length > room ? [...characters.slice(0, room - 1), '…'] : characters
  return {
    columns: Array.from({ length: Math.ceil(shown.length / perColumn) }, (_, i) =>
      shown.slice(i * perColumn, (i + 1) * perColumn).join('\n'),
    ),
    fontSize: least,
    lineHeight: leastLine,
  }
}
