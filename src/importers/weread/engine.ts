import type { Database } from '@/db/database'
import { isNameIdSql } from '@/db/imported-rows'
import { inList } from '@/db/json-rows'
import { logFailure } from '@/services/exchange'
import { importSettingAtom } from '@/state/import-settings'
import { store } from '@/state/store'
import type { Fields } from '@/utils/json'
import { batches } from '@/utils/lists'
import { Turns } from '@/utils/turns'
import { KnownWorks } from '../known-works'
import { ImportGivenUp, type ImportRun } from '../run'
import { applyWereadUpdates, type DueWork, syncRankings, worksWithNews } from './apply'
import {
  fetchAllNotebooks,
  fetchAllReviews,
  getWereadBookmarkList,
  getWereadShelf,
  WereadApiError,
  WereadRequestError,
} from './client'
import { collectWereadFeedIds } from './notes'
import { type WereadSyncResult, weread } from './state'
import { extraOf, WEREAD_ORIGIN, type WereadUpdate, type WereadWork, worksOf } from './works'

const AT_ONCE = 3

/** Works and notes that are written together. */
const MOST_WORKS = 20
const MOST_NOTES = 500

/** So many books without any answer in a row: there is no network. */
const MOST_SILENT = 10

const isSilence = (error: unknown): boolean =>
  error instanceof WereadRequestError &&
  !(error instanceof WereadApiError) &&
  error.status === undefined

/**
 * Asks WeRead about many books, a few at once, and hands each answer on. A book that fails is left out;
 * answers how many did. Fails once nobody answers any more.
 */
async function askEach<T, A>(
  run: ImportRun,
  list: readonly T[],
  question: (entry: T) => Promise<A>,
  take: (answer: A) => Promise<void>,
): Promise<number> {
  let [failed, silent, isOver] = [0, 0, false]
  const ask = async (entry: T): Promise<A | undefined> => {
    try {
      const answer = await run.ask(() => question(entry))
      silent = 0
      return answer
    } catch (error) {
      silent = isSilence(error) ? silent + 1 : 0
      if (error instanceof ImportGivenUp || silent >= MOST_SILENT) throw error
      logFailure('WereadBook ERROR', error)
      failed += 1
    }
  }
  const bring = async (entry: T) => {
    if (isOver) return
    try {
      const answer = await ask(entry)
      weread.change({ current: weread.get().current + 1 })
      if (answer !== undefined) await take(answer)
    } catch (error) {
      isOver = true
      throw error
    }
  }
  const turns = new Turns(AT_ONCE)
  const ends = await Promise.allSettled(list.map((entry) => turns.take(() => bring(entry))))
  for (const end of ends) if (end.status === 'rejected') throw end.reason
  return failed
}

const noteCount = (updates: readonly WereadUpdate[]): number =>
  updates.reduce((sum, { notes }) => {
    return sum + (notes ? notes.reviews.length + notes.highlights.length : 0)
  }, 0)

async function bringWorks(
  run: ImportRun,
  known: KnownWorks,
  works: readonly WereadWork[],
  result: WereadSyncResult,
): Promise<void> {
  const { wereadSkipHighlights: skipHighlights = false } = store.get(importSettingAtom)
  const now = Date.now()
  const places = new Map(works.map((work, place) => [work, place]))
  const choices = {
    skipHighlights,
    createdAt: (work: WereadWork) => now - (places.get(work) ?? 0),
  }
  const due: DueWork[] = []
  for (const part of batches(works)) {
    due.push(...(await run.write((rows) => worksWithNews(rows, known, part))))
  }
  if (due.some(({ isNew }) => isNew)) await known.prepare(run)
  result.skipped = works.length - due.length
  weread.change({ stage: 'books', current: result.skipped, total: works.length })

  const ready: (WereadUpdate & DueWork)[] = []
  const save = async () => {
    const part = ready.splice(0)
    if (part.length === 0) return
    await run.write((rows) => applyWereadUpdates(rows, known, part, result, choices))
  }
  try {
    const failed = await askEach(
      run,
      due,
      async (one) => ({ ...(await one.work.read()), ...one }),
      async (update) => {
        ready.push(update)
        if (ready.length >= MOST_WORKS || noteCount(ready) >= MOST_NOTES) await save()
      },
    )
    result.failed += failed
  } finally {
    await save()
  }
}

async function runWereadSync(
  run: ImportRun,
  known: KnownWorks,
  given?: Fields,
): Promise<WereadSyncResult> {
  const shelf = given ?? (await run.ask(getWereadShelf))
  weread.change({ stage: 'notebooks' })
  const works = worksOf(shelf, await run.ask(fetchAllNotebooks))
  const result: WereadSyncResult = {
    total: works.length,
    added: 0,
    updated: 0,
    skipped: 0,
    failed: 0,
    feedsAdded: 0,
    rankingsUpdated: 0,
  }
  await bringWorks(run, known, works, result)
  weread.change({ stage: 'rankings' })
  result.rankingsUpdated = await run.write((rows) => syncRankings(rows, known, shelf.archive))
  await run.storeSettings({ wereadLastSyncAt: new Date().toISOString() })
  return result
}

/**
 * Brings in what is new at WeRead. `shelf` is what the check of a key has answered. What the user has
 * deleted comes back, unless the run is automatic.
 */
export const startWereadSync = (
  database: Database,
  shelf?: Fields,
  { automatic = false } = {},
): Promise<WereadSyncResult> =>
  weread.start(
    {
      database,
      account: 'wereadApiKey',
      restores: !automatic,
      first: { stage: 'validating' },
      last: (result) => ({ stage: 'complete', result }),
    },
    async (run) => {
      const known = new KnownWorks(database, WEREAD_ORIGIN)
      run.atEnd(known.stop)
      return runWereadSync(run, known, shelf)
    },
  )

export const runAutoWereadSync = (database: Database): Promise<unknown> =>
  startWereadSync(database, undefined, { automatic: true })

interface WereadResetResult {
  /** Those whose notes were listed. */
  books: number
  feedsDeleted: number
  failed: number
}

interface ImportedBook {
  id: string
  did: string
  hasNotes: number
}

/** A book that another service has brought. */
const JOINED = `CASE WHEN instr(extra, '"wereadId"') > 0 AND json_valid(extra) THEN extra ->> '$.wereadId' END`

async function runWereadReset(database: Database, run: ImportRun): Promise<WereadResetResult> {
  const books = await database.raw<ImportedBook>(
    `SELECT id, iif(origin = ?1, did, ${JOINED}) AS did, EXISTS (
       SELECT 1 FROM feeds WHERE user_item_id = user_items.id AND _status != 'deleted'
         AND ${isNameIdSql('feeds.id')}
     ) AS hasNotes
     FROM user_items
     WHERE owner = ?2 AND _status != 'deleted'
       AND (origin = ?1 AND did != '' AND did NOT LIKE 'album:%' OR ${JOINED} IS NOT NULL)`,
    [WEREAD_ORIGIN, run.uid],
  )
  const noted = books.filter(({ hasNotes }) => hasNotes)
  weread.change({ total: noted.length })
  // Only what WeRead still has can be brought back.
  const feedIds = new Map<string, string[]>()
  const failed = await askEach(
    run,
    noted,
    async ({ id, did }) => {
      const [marks, reviews] = await Promise.all([getWereadBookmarkList(did), fetchAllReviews(did)])
      return { id, notes: { ...marks, bookId: did, reviews } }
    },
    async ({ id, notes }) => void feedIds.set(id, collectWereadFeedIds(notes, run.uid)),
  )
  if (failed > 0 && feedIds.size === 0) throw new WereadRequestError('WeRead has listed no notes')
  let feedsDeleted = 0
  await run.writeEach(books, async (rows, part) => {
    const ids = part.flatMap(({ id }) => feedIds.get(id) ?? [])
    const present = [...(await rows.taken('feeds', ids, { restores: true }))]
    await rows.clear('feeds', present)
    const itemIds = JSON.stringify(part.map(({ id }) => id))
    for (const row of await rows.read('user_items', `id IN ${inList}`, [itemIds])) {
      const { weread: _, ...extra } = extraOf(row)
      rows.save('user_items', row, { id: row.id, owner: run.uid, extra })
    }
    feedsDeleted += present.length
  })
  return { books: feedIds.size, feedsDeleted, failed }
}

/** Deletes the imported notes, so that the next sync brings them in anew. */
export const startWereadReset = (database: Database): Promise<WereadResetResult> =>
  weread.start(
    {
      database,
      account: 'wereadApiKey',
      kind: 'reset',
      first: { stage: 'resetting' },
      last: () => ({ stage: 'idle', current: 0, total: 0 }),
    },
    (run) => runWereadReset(database, run),
  )
