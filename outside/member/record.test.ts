/*
 * Runs the importers of three services against the local server and checks what they leave in the
 * database: one set of works whatever the order, nothing new from a second run, no return of
 * deleted works, and notes that come back after a reset. The global `fetch` is replaced by
 * `follow`, so the importers reach that server by the sites' own addresses. Database and settings
 * are set up before each test, while the server is shared by all.
 */
import '../settings.js'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import type { Database } from '@/db/database'
import type { UserItems } from '@/db/models/user-items'
import { databaseWith, ME, sendAll, unsent } from '@/db/test-database'
import { startDoubanSync } from '@/importers/douban/engine'
import { startLetterboxdFileImport, startLetterboxdRssSync } from '@/importers/letterboxd/engine'
import { runAutoWereadSync, startWereadReset, startWereadSync } from '@/importers/weread/engine'
import { files } from '@/platform/files'
import { importSettingAtom } from '@/state/import-settings'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'
import { userInfoAtom } from '@/state/user-info'
import { formatDateKey, toMillis } from '@/utils/days'
import { type Outside, startOutside } from '../server.js'
import { shelf } from '../shelf.js'
import { doubanId } from '../sites/douban-shelves.js'
import { tmdbId } from '../sites/tmdb.js'
import { wereadId } from '../sites/weread.js'
import { WEREAD_KEY } from '../sites/weread-gateway.js'
import { issues } from '../works/issues.js'
import { exportArchive } from './archive.js'
import { marksUntil } from './history.js'

// All but the pause between pages stays real. Vitest moves this call above the imports, so the
// importers already load the changed module.
vi.mock('@/search/sites/douban-mobile', async (original) => ({
  ...(await original<object>()),
  PAGE_DELAY: 0,
}))

let outside: Outside
/**
 * Taken before the global is replaced: `follow` would otherwise call itself without end.
 */
const reach = globalThis.fetch

beforeAll(async () => {
  outside = await startOutside()
  return () => outside.stop()
})

/** Goes to wherever the sites lead, as the relay does. */
async function follow(address: string, request: RequestInit = {}): Promise<Response> {
  const { host, pathname, search } = new URL(address)
  const headers = new Headers(request.headers)
  headers.set('X-Outside-Host', host)
  const answer = await reach(outside.address + pathname + search, {
    ...request,
    headers,
    redirect: 'manual',
  })
  const next = answer.headers.get('location')
  // The answer's own `url` would be the local address. It is covered by the address at the site,
  // after redirects the last one, for callers that look at where they ended up.
  return next ? follow(next, request) : Object.defineProperty(answer, 'url', { value: address })
}

let database: Database

beforeEach(async () => {
  vi.stubGlobal('fetch', follow)
  vi.spyOn(console, 'warn').mockReturnValue()
  database = await databaseWith()
  await store.set(userInfoAtom, { uid: ME })
  await store.set(importSettingAtom, {
    doubanUserId: 'nomra',
    letterboxdUsername: 'nomra',
    wereadApiKey: WEREAD_KEY,
  })
  store.set(userConfigAtom, { syncedUid: ME, syncStatus: 0 })
})

/**
 * Each entry is one whole import and can be run again; the archive is written anew every time.
 */
const IMPORTS = {
  letterboxd: async () => {
    const path = `${files.cache}export.zip`
    await files.write(path, new Uint8Array(exportArchive()))
    return startLetterboxdFileImport(database, { path, name: 'export.zip', size: 0 })
  },
  douban: () => startDoubanSync(database, 'full'),
  weread: () => startWereadSync(database),
}
type Service = keyof typeof IMPORTS

/** The works by their numbers at the services. */
const numbered = new Map(
  [...shelf, ...issues].flatMap((work): [string, number][] =>
    [
      `douban ${doubanId(work)}`,
      `douban ${doubanId(work, true)}`,
      `wx-read ${wereadId(work)}`,
      `wx-read album:${wereadId(work)}`,
      `letterboxd tmdb_${work.kind === 'series' ? 'tv' : 'movie'}_${tmdbId(work)}`,
    ].map((number) => [number, work.id]),
  ),
)

/** The works that the services know a row as. */
function worksOf({ origin, did, extra }: UserItems): number[] {
  const { doubanId: atDouban, wereadId: atWeread, letterboxd } = extra
  // A row can hold numbers of several services besides its own. Those of the same work fold into
  // one in the set, so two results mean that a row mixes works, and none that its work is unknown.
  const numbers = [
    `${origin} ${did}`,
    `douban ${atDouban}`,
    `wx-read ${atWeread}`,
    `letterboxd tmdb_${letterboxd?.mediaType}_${letterboxd?.tmdbId}`,
  ]
  return [...new Set(numbers.flatMap((number) => numbered.get(number) ?? []))]
}

const readWorks = (): Promise<UserItems[]> => database.get('user_items').query().fetch()

it.each<Service[]>([
  ['letterboxd', 'douban', 'weread'],
  ['weread', 'douban', 'letterboxd'],
  ['douban', 'weread', 'letterboxd'],
])(
  'a life at three services is one: %s, %s, %s',
  async (...order) => {
    // One after the other, since the order is what the cases differ in.
    for (const service of order) await IMPORTS[service]()
    const works = await readWorks()
    // Rows with no work or with several are listed here, so a failure shows what was mixed up.
    expect(works.map(worksOf).filter((ids) => ids.length !== 1)).toEqual([])
    expect(new Set(works.flatMap(worksOf)).size).toBe(196)
    // Nine books were read again, which Douban has as two editions.
    expect(works).toHaveLength(205)

    // Two films were seen again before the member kept a diary.
    const done = marksUntil(0).filter(({ status }) => status === 'done')
    // Marks and rows are both brought to the form of a day and a work's number, which leaves the
    // time of day out of the comparison.
    const told = done.map(({ work, time }) => `${formatDateKey(time)} ${work.id}`)
    // The list from `worksOf` turns into a plain number in the text because it has exactly one
    // entry, as checked above. Times without an end are left out.
    const kept = works.flatMap((work) =>
      work.timeInfo.flatMap(({ etime }) =>
        etime ? [`${formatDateKey(toMillis(etime))} ${worksOf(work)}`] : [],
      ),
    )
    const known = new Set(told)
    // No row may have a day that the member's marks do not know; works numbered 700 and above are
    // exempt from this.
    expect(kept.filter((day) => !known.has(day) && Number(day.split(' ')[1]) < 700)).toEqual([])
    expect(told.filter((day) => !kept.includes(day))).toHaveLength(2)
    // The same work may not hold the same day twice, as it would if two services had each added
    // their own.
    expect(new Set(kept).size).toBe(kept.length)

    // With everything sent beforehand, whatever is unsent at the end comes from the second round.
    // An empty list means that importing again changes nothing.
    await sendAll(database)
    for (const service of order) await IMPORTS[service]()
    expect(await unsent(database)).toEqual([])
  },
  30_000,
)

it('works that were deleted stay away, whichever service tells of them', async () => {
  for (const bring of Object.values(IMPORTS)) await bring()
  // Takes the works with a Douban number, and those with a WeRead number but no notes. The next
  // check makes sure that they are of two types.
  const joined = (await readWorks()).filter(
    ({ extra }) => extra.doubanId || (extra.wereadId && !extra.weread?.noteCount),
  )
  expect(new Set(joined.map(({ type }) => type)).size).toBe(2)
  const ids = joined.map(({ id }) => id)
  await database.write((writer) => writer.markDeleted('user_items', ids))
  await sendAll(database)
  // Counted after the deletion, so that a single row brought back makes the last check fail.
  const left = (await readWorks()).length

  // As if nothing had been seen of Douban's and Letterboxd's feeds yet.
  await store.set(importSettingAtom, { doubanLastGuid: 'gone', doubanLastSyncAt: '' })
  await startDoubanSync(database, 'incremental')
  await runAutoWereadSync(database)
  await startLetterboxdRssSync(database)
  expect(await readWorks()).toHaveLength(left)
})

it('the notes of a book that Douban brought first are cleared and come again', async () => {
  await IMPORTS.douban()
  const notes = () => database.get('feeds').query().fetch()
  // Counted before WeRead adds its notes: the reset has to come back to exactly this number, which
  // shows that it leaves Douban's notes alone, and the next import to `all`.
  const own = (await notes()).length
  await IMPORTS.weread()
  const all = (await notes()).length
  await startWereadReset(database)
  expect(await notes()).toHaveLength(own)
  await IMPORTS.weread()
  expect(await notes()).toHaveLength(all)
})
