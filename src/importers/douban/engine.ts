import type { Database } from '@/db/database'
import {
  type DoubanCategory,
  type DoubanStatus,
  getDoubanInterests,
  getDoubanRss,
  PAGE_DELAY,
} from '@/search/sites/douban-mobile'
import { logFailure } from '@/services/exchange'
import { importSettingAtom } from '@/state/import-settings'
import { store } from '@/state/store'
import { toMillis } from '@/utils/days'
import type { ImportCounters } from '../engine'
import { KnownWorks } from '../known-works'
import type { ImportRun } from '../run'
import { applyDoubanEntries } from './apply'
import {
  CATEGORIES,
  DOUBAN_ORIGIN,
  type DoubanEntry,
  describeEntry,
  furthestEntries,
  mapInterestToEntry,
  STATUSES,
} from './entries'
import {
  collectRssTargets,
  type DoubanRssItem,
  type DoubanRssTarget,
  parseDoubanRssItems,
  takeNewRssItems,
} from './rss'
import { douban } from './state'

const ALL_LISTS: readonly DoubanRssTarget[] = CATEGORIES.flatMap((category) =>
  STATUSES.map((status) => ({ category, status })),
)

/** The clocks of Douban and of the device may differ. */
const MARGIN_MS = 24 * 60 * 60_000

const nothing = (): ImportCounters => ({ added: 0, updated: 0, skipped: 0, feedsAdded: 0 })

const readRss = async (run: ImportRun): Promise<DoubanRssItem[]> =>
  parseDoubanRssItems(await run.ask(() => getDoubanRss(run.account, run.wait)))

/** The marks of one list, the newest first, until there are no more or they are older than `since`. */
async function fetchMarks(
  run: ImportRun,
  category: DoubanCategory,
  status: DoubanStatus,
  since = 0,
): Promise<DoubanEntry[]> {
  const entries: DoubanEntry[] = []
  let before = ''
  for (let start = 0; ; ) {
    const page = await run.ask(() =>
      getDoubanInterests(run.account, category, status, start, undefined, run.wait),
    )
    const { interests, total } = page
    // A page to sign in, say, is no empty list.
    if (!Array.isArray(interests)) throw new TypeError('Douban has sent no list of marks')
    await run.wait(PAGE_DELAY)
    const found = interests.flatMap((one) => mapInterestToEntry(one, category) ?? [])
    entries.push(...found)
    start += interests.length
    const isOld = found.some(({ markTime }) => markTime && toMillis(markTime) < since)
    const isOver = interests.length === 0 || start >= Number(total || 0)
    const text = JSON.stringify(interests)
    // The same page again would come for ever.
    if (isOver || isOld || text === before) return entries
    before = text
  }
}

async function save(
  run: ImportRun,
  known: KnownWorks,
  entries: readonly DoubanEntry[],
  counters: ImportCounters,
): Promise<void> {
  const { doubanSkipComments: skipComments = false } = store.get(importSettingAtom)
  const works = furthestEntries(entries)
  if (works.length === 0) return
  let createdAt = Date.now()
  known.expect(works.map(describeEntry))
  await known.prepare(run)
  await run.writeEach(works, async (rows, part) => {
    await applyDoubanEntries(rows, known, part, counters, { skipComments, createdAt })
    createdAt -= part.length
  })
}

const markSynced = (run: ImportRun, guid: string): Promise<void> =>
  run.storeSettings({
    doubanLastSyncAt: new Date().toISOString(),
    ...(guid && { doubanLastGuid: guid }),
  })

/** Everything that the user has marked. */
async function runFull(run: ImportRun, known: KnownWorks): Promise<ImportCounters> {
  const counters = nothing()
  // Before the lists: what is marked meanwhile is new to the next run.
  const newest = await readRss(run).then(
    ([item]) => item?.guid ?? '',
    (error: unknown) => {
      logFailure('DoubanRss ERROR', error)
      return ''
    },
  )
  for (const [current, category] of CATEGORIES.entries()) {
    douban.change({ stage: 'fetching', category, current, total: CATEGORIES.length })
    const entries: DoubanEntry[] = []
    for (const status of STATUSES) entries.push(...(await fetchMarks(run, category, status)))
    douban.change({ stage: 'saving' })
    await save(run, known, entries, counters)
    douban.change({ current: current + 1 })
  }
  await markSynced(run, newest)
  return counters
}

/**
 * What the feed shows as new since the last run. It names few marks: when the last one seen is not among
 * them any more, all lists are read back to the time of that run.
 */
async function runIncremental(run: ImportRun, known: KnownWorks): Promise<ImportCounters> {
  const { doubanLastGuid: last = '', doubanLastSyncAt } = store.get(importSettingAtom)
  const counters = nothing()
  const items = await readRss(run)
  const newest = items[0]?.guid ?? ''
  // Without a full run before it, the history is still to come: the next one must not begin here.
  const watermark = last && newest
  if (newest && newest !== last) {
    const hasGap = last !== '' && !items.some(({ guid }) => guid === last)
    const targets = hasGap ? ALL_LISTS : collectRssTargets(takeNewRssItems(items, last))
    const since = last ? toMillis(doubanLastSyncAt) - MARGIN_MS : Number.POSITIVE_INFINITY
    const entries: DoubanEntry[] = []
    for (const [current, { category, status }] of targets.entries()) {
      douban.change({ stage: 'fetching', category, current, total: targets.length })
      entries.push(...(await fetchMarks(run, category, status, since)))
    }
    douban.change({ stage: 'saving', category: undefined })
    await save(run, known, entries, counters)
  }
  await markSynced(run, watermark)
  return counters
}

export type DoubanSyncMode = 'auto' | 'full' | 'incremental'

/** "auto" brings everything the first time, and afterwards what is new. */
export async function startDoubanSync(
  database: Database,
  mode: DoubanSyncMode = 'auto',
): Promise<ImportCounters> {
  const { doubanLastGuid } = store.get(importSettingAtom)
  const isFull = mode === 'full' || (mode === 'auto' && !doubanLastGuid)
  return douban.start(
    {
      database,
      account: 'doubanUserId',
      restores: isFull,
      first: { stage: 'checking' },
      last: (result) => ({ stage: 'complete', result }),
    },
    async (run) => {
      const known = new KnownWorks(database, DOUBAN_ORIGIN)
      run.atEnd(known.stop)
      return isFull ? runFull(run, known) : runIncremental(run, known)
    },
  )
}

export const runAutoDoubanSync = (database: Database): Promise<unknown> =>
  startDoubanSync(database, 'incremental')
