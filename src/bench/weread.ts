/*
 * Measures an import from WeRead that finds nothing to change, in time and in longest task. The
 * shelf that stands for the answer of the service and the books in the store are made from the
 * same numbers, so that they agree. The books are inserted around each measurement and removed
 * after it.
 */
import type { Database } from '@/db/database'
import { KnownWorks } from '@/importers/known-works'
import { ImportRows } from '@/importers/rows'
import { worksWithNews } from '@/importers/weread/apply'
import { WEREAD_ORIGIN, worksOf } from '@/importers/weread/works'
import { batches } from '@/utils/lists'
import { bareRead } from './bare'
import { OWNER, works } from './fixture'
import { duration, longestTask, type Measurement } from './measure'

const BOOKS = 2500

/**
 * Book 7 has the id wx7 and the update time 8, here and in withBooks. If the two formulas drift
 * apart, the run finds news and measures something else.
 */
const shelf = worksOf(
  { books: Array.from({ length: BOOKS }, (_, n) => ({ bookId: `wx${n}`, readUpdateTime: n + 1 })) },
  [],
)

/** What a run does with the record when nothing has changed at WeRead. */
async function lookForNews(database: Database): Promise<void> {
  const known = new KnownWorks(database, WEREAD_ORIGIN)
  // Each batch gets a write of its own, while the known works are shared by all batches.
  for (const part of batches(shelf)) {
    await database.write((writer) =>
      worksWithNews(new ImportRows(writer, OWNER, true), known, part),
    )
  }
  known.stop()
}

async function withBooks(database: Database, work: () => Promise<number>): Promise<number> {
  const books = works(BOOKS).map((book, n) => ({
    ...book,
    id: `wx${n}`,
    did: `wx${n}`,
    origin: WEREAD_ORIGIN,
    extra: { ...book.extra, weread: { readUpdateTime: n + 1, reviewCount: 0, noteCount: 0 } },
  }))
  await database.write((writer) => writer.insert('user_items', books))
  try {
    return await work()
  } finally {
    // Deletes by the prefix of the id, so the books above must keep it, and no other work may
    // begin with it.
    await database.raw("DELETE FROM user_items WHERE id LIKE 'wx%'")
  }
}

export const WEREAD_MEASUREMENTS: Measurement[] = [
  {
    name: 'WeRead: nothing new',
    run: (database) => withBooks(database, () => duration(() => lookForNews(database))),
    bare: (database) =>
      withBooks(database, () => bareRead(database, `origin = '${WEREAD_ORIGIN}'`)),
    most: 3,
    runs: 5,
  },
  {
    name: 'WeRead: longest task during it',
    run: (database) => withBooks(database, () => longestTask(() => lookForNews(database))),
    most: 50,
    runs: 5,
  },
]
