/** A part of a list as the server answers it. */
export interface Page<T> {
  rows: readonly T[]
  hasMore: boolean
  /** Where the next part begins, for lists that go on from a cursor. */
  nextCursor?: string
  /** The server has not answered, as far as the service tells. */
  failed?: boolean
}

/** Asks for what follows the rows that are shown. */
export type AskPage<T> = (shown: readonly T[], cursor: string) => Promise<Page<T>>

/** Of the rows those that are not shown yet, each once. */
export function withoutShown<T>(
  shown: readonly T[],
  rows: readonly T[],
  idOf: (row: T) => string,
): T[] {
  const known = new Set(shown.map(idOf))
  return rows.filter((row) => {
    const isNew = !known.has(idOf(row))
    known.add(idOf(row))
    return isNew
  })
}

/**
 * For lists with numbered pages. Rows that have gone since make the others move up, new ones push them
 * down: the number follows from what is shown, and a page that brings nothing new is passed over.
 */
export const byNumber =
  <T>(
    size: number,
    idOf: (row: T) => string,
    ask: (page: number, size: number) => Promise<Page<T>>,
    isThere: (row: T) => boolean = () => true,
  ): AskPage<T> =>
  async (shown) => {
    const there = shown.filter(isThere).length
    for (let number = Math.floor(there / size) + 1; ; number += 1) {
      const page = await ask(number, size)
      if (!page.hasMore || withoutShown(shown, page.rows, idOf).length > 0) return page
    }
  }
