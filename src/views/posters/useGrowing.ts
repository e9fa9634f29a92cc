import { useDeferredValue } from 'react'
import { useComing } from '@/kit/awaited-pictures'

/** Fill more than a screen, in which the others follow unseen. */
const FIRST_ROWS = 20

/** A long card shows its beginning at once and is whole soon after. */
export function useSoonWhole<T>(whole: T, beginning: T): T {
  const drawn = useDeferredValue(whole, beginning)
  // No picture is made of a part, or of what stood there before.
  useComing(drawn !== whole)
  return drawn
}

export const useGrowing = <R>(rows: readonly R[]): readonly R[] =>
  useSoonWhole(rows, rows.slice(0, FIRST_ROWS))
