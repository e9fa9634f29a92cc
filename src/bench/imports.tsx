/*
 * Measures an import of 5,000 Douban films, once for its whole duration and once for the longest
 * task it causes while Home is open. bringFilms takes the importer's path: it announces all works
 * to KnownWorks, lets it prepare, and then applies the entries in small parts, each in its own
 * write. withoutFilms wraps every run and deletes the films afterwards, so that the next one again
 * finds them new.
 */
import type { Database } from '@/db/database'
import { applyDoubanEntries } from '@/importers/douban/apply'
import {
  DOUBAN_ORIGIN,
  type DoubanEntry,
  describeEntry,
  mapInterestToEntry,
} from '@/importers/douban/entries'
import { KnownWorks } from '@/importers/known-works'
import { ImportRows } from '@/importers/rows'
import { HomeScreen } from '@/pages/home/HomeScreen'
import { batches } from '@/utils/lists'
import { insertBare } from './bare'
import { OWNER, works } from './fixture'
import { duration, longestTask, type Measurement } from './measure'
import { inSight, onStage } from './stage'

const FILMS = 5000
/** As an import writes them. */
const PART = 50

/**
 * Made once, when the module loads, so mapping is not part of the time. An interest that maps to
 * nothing is dropped by the empty list.
 */
const entries: DoubanEntry[] = Array.from({ length: FILMS }, (_, n) => ({
  status: 'done',
  create_time: '2024-05-01 20:15:00',
  rating: { value: 4, max: 5 },
  subject: {
    id: String(n),
    title: `漫长的电影 第 ${n} 部`,
    year: '2023',
    pubdate: ['2023-04-22(中国大陆)'],
    actors: [{ name: '辛爽' }, { name: '于小千' }, { name: '潘依然' }],
    directors: [{ name: '辛爽' }],
    pic: { large: `https://img2.doubanio.com/view/photo/s_ratio_poster/public/p${n}.jpg` },
  },
})).flatMap((interest) => mapInterestToEntry(interest, 'movie') ?? [])

async function bringFilms(database: Database): Promise<void> {
  const known = new KnownWorks(database, DOUBAN_ORIGIN)
  // All works are announced before prepare, so that it knows what to look for.
  known.expect(entries.map(describeEntry))
  const counters = { added: 0, updated: 0, skipped: 0, feedsAdded: 0 }
  // Each call gets new rows bound to its own writer, and so they must be flushed before the write
  // ends.
  const write = <T,>(work: (rows: ImportRows) => Promise<T>): Promise<T> =>
    database.write(async (writer) => {
      const rows = new ImportRows(writer, OWNER, true)
      const answer = await work(rows)
      await rows.flush()
      return answer
    })
  await known.prepare({ write })
  // With an entry for each film this makes 100 writes of 50. Between them other work, such as the
  // reads of Home, can have its turn.
  for (const part of batches(entries, PART)) {
    await write((rows) => applyDoubanEntries(rows, known, part, counters))
  }
  known.stop()
}

/**
 * Matches the imported films by title and the bare ones by id. Works of the fixture stay, as their
 * titles begin otherwise and their ids start with "a".
 */
const remove = (database: Database): Promise<unknown> =>
  database.write((writer) =>
    writer.run("DELETE FROM user_items WHERE title LIKE '漫长的电影%' OR id LIKE 'film%'", [], {
      table: 'user_items',
      ids: 'all',
    }),
  )

async function withoutFilms(database: Database, work: () => Promise<number>): Promise<number> {
  try {
    return await work()
  } finally {
    // Runs after a failure too, and after the time has been taken, so deleting does not count.
    await remove(database)
  }
}

export const IMPORT_MEASUREMENTS: Measurement[] = [
  {
    name: 'Import: 5,000 films',
    run: (database) => withoutFilms(database, () => duration(() => bringFilms(database))),
    // The rows get ids of their own, because works(FILMS) would repeat those of the first 5,000
    // works of the record.
    bare: (database) =>
      withoutFilms(database, () =>
        insertBare(
          database,
          works(FILMS).map((work, n) => ({ ...work, id: `film${n}` })),
        ),
      ),
    most: 10,
    runs: 3,
  },
  {
    name: 'Import: longest task, with Home open',
    // Home stays open for the whole import and is left before the films are deleted.
    run: (database) =>
      withoutFilms(database, () =>
        onStage(
          database,
          <HomeScreen />,
          () => inSight('[data-testid="home-list-item"]') !== null,
          () => longestTask(() => bringFilms(database)),
        ),
      ),
    most: 50,
    runs: 3,
  },
]
