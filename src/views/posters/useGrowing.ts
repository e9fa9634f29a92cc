import { useDeferredValue } from 'react'
import { useComing } from '@/kit/awaited-pictures'

/** Fill more than a screen, in which the others follow unseen. */
const FIRST_ROWS = 20

/** The rows that a card draws: a long one shows its beginning at once and is whole soon after. */
export function useGrowing<R>(rows: readonly R[]): readonly R[] {
  const drawn = useDeferredValue(rows, rows.slice(0, FIRST_ROWS))
  // No picture is made of a part.
  useComing(drawn.length < rows.length)
  return drawn
}
