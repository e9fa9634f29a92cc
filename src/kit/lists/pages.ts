/** A part of a list as the server answers it. */
export interface Page<T, C> {
  list: readonly T[]
  /** Where the next part begins; null after the last one. */
  next: C | null
  /** There is nothing because the server has not answered. */
  failed?: boolean
}

/** Asks for what follows the rows that are shown; null from the beginning. Answers null after a failure. */
export type AskPage<T, C> = (from: C | null, shown: readonly T[]) => Promise<Page<T, C> | null>

/** What most rows are told apart by. */
export const idOf = ({ id }: { id: string }): string => id

/** Of the rows those that are not shown yet, each once. Rows without an id are like no other. */
export function withoutShown<T>(
  shown: readonly T[],
  rows: readonly T[],
  idOf: (row: T) => string,
): T[] {
  const known = new Set(shown.map(idOf))
  return rows.filter((row) => {
    const id = idOf(row)
    const isNew = id === '' || !known.has(id)
    known.add(id)
    return isNew
  })
}

/** For lists that come as a whole, or as null after a failure. */
export const asWhole =
  <T>(ask: () => Promise<readonly T[] | null>): AskPage<T, null> =>
  async () => {
    const list = await ask()
    return list && { list, next: null }
  }

interface NumberedPage<T> extends Pick<Page<T, number>, 'list' | 'failed'> {
  hasMore: boolean
}

/**
 * For lists with numbered pages. Rows that have gone since make the others move up, new ones push them
 * down: the number follows from what is shown, and a page that brings nothing new is passed over.
 */
export const byNumber =
  <T>(
    size: number,
    idOf: (row: T) => string,
    ask: (page: number, size: number) => Promise<NumberedPage<T>>,
    isThere: (row: T) => boolean = () => true,
  ): AskPage<T, number> =>
  async (_, shown) => {
    const there = shown.filter(isThere).length
    for (let number = Math.floor(there / size) + 1; ; number += 1) {
      const { list, hasMore, failed } = await ask(number, size)
      if (failed) return null
      if (!hasMore) return { list, next: null }
      if (withoutShown(shown, list, idOf).length > 0) return { list, next: number + 1 }
    }
  }
