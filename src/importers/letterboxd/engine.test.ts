/*
 * Runs the archive import and the feed sync against a test database and compares what they add,
 * update or skip, alone, in turn and repeated. The shared site object holds the feed's entries and
 * the films TMDB knows; the mocked httpRequest answers from it and notes the TMDB paths it was
 * asked for. A test changes site first and then runs an import, as feed and archive are built from
 * the entries of that moment. Before each test the database, the settings, the synced guids and
 * the TMDB cache are set afresh.
 */
import { strToU8, zipSync } from 'fflate'
import { beforeEach, expect, it, vi } from 'vitest'
import type { Database } from '@/db/database'
import { storeAnswer } from '@/db/sync/store-answer'
import { addItems, databaseWith, ME, sendAll, unsent } from '@/db/test-database'
import { files } from '@/platform/files'
import { kvStore } from '@/platform/kv-store'
import { importSettingAtom } from '@/state/import-settings'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'
import { userInfoAtom } from '@/state/user-info'
import { compare } from '@/utils/lists'
import { startLetterboxdFileImport, startLetterboxdRssSync } from './engine'
import { localDateToISO, toLocalDateKey } from './keys'
import { letterboxd } from './state'
import { clearSyncedGuids } from './synced-guids'
// Loading them may take longer than a test.
import '@/utils/parsers'

interface Entry {
  /**
   * Becomes the guid in the feed and the entry link in the archive, so a new id is a new entry
   * even when film and day are the same.
   */
  id: number
  /** The film's number at TMDB; 0 for none. */
  film: number
  /**
   * Also what a search has to match: the mock compares it with the TMDB title letter by letter.
   */
  name: string
  day: string
  review?: string
}

/**
 * Vitest moves vi.mock calls above the imports, so the state that the mocked modules use has to be
 * created up there too.
 */
const site = vi.hoisted(() => ({
  entries: [] as Entry[],
  /** What TMDB knows, by number. */
  tmdb: new Map<number, { title: string; year: string }>(),
  asked: [] as string[],
  answer: undefined as
    | ((path: string) => { status: number; retryAfter?: string } | undefined)
    | undefined,
}))

vi.mock('@/constants/sites', async (original) => ({
  ...(await original<object>()),
  TMDB_API_KEY: 'key',
}))

/**
 * An entry without a review gets another guid prefix and the sentence about the day of watching as
 * its description, which must not end up as a note. Film 0 leaves the TMDB number empty.
 */
const feed = () => {
  const items = site.entries.map(
    ({ id, film, name, day, review = '' }) => `<item>
      <guid>letterboxd-${review ? 'review' : 'watch'}-${id}</guid>
      <link>https://letterboxd.com/lin/film/${name.toLowerCase()}-${film}/</link>
      <letterboxd:filmTitle>${name}</letterboxd:filmTitle><letterboxd:filmYear>2021</letterboxd:filmYear>
      <letterboxd:watchedDate>${day}</letterboxd:watchedDate>
      <tmdb:movieId>${film || ''}</tmdb:movieId>
      <description><![CDATA[<p>${review || `Watched on Monday January 1, 2024.`}</p>]]></description></item>`,
  )
  return `<rss><channel>${items.join('')}</channel></rss>`
}

vi.mock('@/platform/http', async (original) => ({
  ...(await original<object>()),
  httpRequest: async (address: string) => {
    const { pathname, searchParams } = new URL(address)
    const answered = (body: string, status = 200, headers = {}) => ({
      status,
      address,
      headers: new Headers(headers),
      text: async () => body,
    })
    // The feed is answered before anything is noted, so site.asked holds TMDB paths alone and
    // site.answer cannot disturb the feed.
    if (pathname.endsWith('/rss/')) return answered(feed())
    site.asked.push(pathname)
    // A result replaces the usual answer, undefined lets it through, and a throw plays the part of
    // a lost connection.
    const other = site.answer?.(pathname)
    if (other) return answered('{}', other.status, { 'Retry-After': other.retryAfter ?? '' })
    const results = [...site.tmdb].map(([id, { title, year }]) => ({
      id,
      title,
      release_date: `${year}-05-01`,
    }))
    if (pathname === '/3/search/movie') {
      const query = searchParams.get('query')
      // The year is not looked at here, so films of one title come back together and the importer
      // has to choose.
      return answered(JSON.stringify({ results: results.filter(({ title }) => title === query) }))
    }
    const found = results.find(({ id }) => pathname === `/3/movie/${id}`)
    // A search without a hit is a 200 with an empty list; an unknown film number is a 404.
    return answered(
      JSON.stringify(found ?? { results: [] }),
      found || /search/.test(pathname) ? 200 : 404,
    )
  },
}))

const FILM = 'Date,Name,Year,Letterboxd URI'

/** The same history as an archive, which names films by their short links; some may only be ticked. */
async function archive(entries = site.entries, ticked: readonly string[] = []) {
  // The link is made from the name alone, so two entries of one name are one film in the archive,
  // while the feed can part them by number.
  const link = (name: string) => `https://boxd.it/${name.toLowerCase().replaceAll(' ', '')}`
  const table = (head: string, rows: string[]) => strToU8([head, ...rows].join('\n'))
  // Films in ticked get a row in watched.csv and none in the diary, so the date of that row is all
  // that is known of their viewing.
  const names = [...new Set([...entries.map(({ name }) => name), ...ticked])]
  const content = zipSync({
    'watched.csv': table(
      FILM,
      names.map((name) => `2024-01-01,${name},2021,${link(name)}`),
    ),
    'diary.csv': table(
      `${FILM},Tags,Watched Date`,
      entries.map(({ id, name, day }) => `${day},${name},2021,entry${id},"Horror, horror",${day}`),
    ),
    'reviews.csv': table(
      `${FILM},Review,Watched Date`,
      entries.flatMap(({ id, name, day, review }) =>
        review ? [`${day},${name},2021,entry${id},"${review}",${day}`] : [],
      ),
    ),
  })
  const path = `${files.cache}letterboxd-${Math.random()}`
  await files.write(path, new Uint8Array(content))
  return { path, name: 'a.zip', size: 0 }
}

let database: Database
beforeEach(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.useRealTimers()
  database = await databaseWith()
  await store.set(userInfoAtom, { uid: ME })
  await store.set(importSettingAtom, { letterboxdUsername: 'lin', letterboxdSkipReviews: false })
  store.set(userConfigAtom, { syncedUid: ME, syncStatus: 0 })
  // Guids and TMDB answers are remembered between runs; left in place, they would make a test
  // depend on the one before it.
  await clearSyncedGuids(ME)
  await kvStore.remove('letterboxd_tmdb_cache')
  site.answer = undefined
  site.asked = []
  site.tmdb = new Map([
    [1, { title: 'One', year: '2021' }],
    [2, { title: 'Two', year: '2021' }],
  ])
  // Newest first, which is why later tests put new entries in with unshift. Two films, three
  // viewings and two reviews give the "2 0 0 2" of a first run.
  site.entries = [
    { id: 3, film: 1, name: 'One', day: '2024-03-03', review: 'Still <i>good</i> &amp; calm' },
    { id: 2, film: 2, name: 'Two', day: '2024-03-02' },
    { id: 1, film: 1, name: 'One', day: '2024-03-01', review: 'Good' },
  ]
})

/**
 * The order of the numbers in every expected string: added, updated, skipped, feedsAdded.
 */
const brief = ({ added, updated, skipped, feedsAdded }: Record<string, number>) =>
  [added, updated, skipped, feedsAdded].join(' ')

/**
 * The default is built at the call, so it follows changes to site.entries; pass a file to import
 * the same archive again.
 */
const importArchive = async (file = archive()) =>
  brief({ ...(await startLetterboxdFileImport(database, await file)) })
const syncFeed = async () => brief({ ...(await startLetterboxdRssSync(database)) })

const titles = async () =>
  (await database.get('user_items').query().fetch()).map(({ title }) => title).sort()

it.each([
  ['feed, then archive', [syncFeed, importArchive], ['2 0 0 2', '0 2 0 0']],
  ['archive, then feed', [importArchive, syncFeed], ['2 0 0 2', '0 2 0 0']],
])('brings everything once by both roads: %s', async (_, roads, counts) => {
  // The archive has the text as it was typed.
  const typed = site.entries.map((entry) => ({
    ...entry,
    review: entry.review?.replace('&amp;', '&'),
  }))
  const file = archive(typed)
  const said: string[] = []
  for (const road of roads) said.push(await (road === importArchive ? importArchive(file) : road()))
  // The second road still updates both films but adds no film and no note, whichever road came
  // first.
  expect(said).toEqual(counts)
  expect(await titles()).toEqual(['One', 'Two'])
  const [one] = await database.get('user_items').query().fetch()
  expect(one?.timeInfo.map(({ etime }) => etime)).toEqual(
    ['2024-03-03', '2024-03-01'].map(localDateToISO),
  )
  // Each diary row has the tags "Horror, horror"; they make one label, spelled as it came first.
  expect(await database.get('user_labels').query().fetch()).toMatchObject([{ content: 'Horror' }])

  await sendAll(database)
  expect(await importArchive(file)).toBe('0 0 2 0')
  // With its guids still known the feed would pass over the entries at once; clearing them forces
  // it to recognise films and notes by what is in the database.
  await clearSyncedGuids(ME)
  await syncFeed()
  await importArchive(file)
  expect(await database.get('feeds').query().fetch()).toHaveLength(2)
})

it('takes no tick for a second viewing, nor for a later one than there was', async () => {
  const [seen] = ['2014-03-02'].map(localDateToISO)
  await addItems(database, [
    {
      ...{ id: 'one', type: 2, origin: 'douban', did: '9', title: 'One', pubdate: '2021' },
      time_info: [{ stime: seen, etime: seen }],
    },
  ])
  const file = archive([], ['One', 'Two'])
  const days = async () =>
    (await database.get('user_items').query().fetch())
      .sort((a, b) => compare(a.title, b.title))
      .map(({ timeInfo }) => timeInfo.map(({ etime }) => toLocalDateKey(etime)).join(' '))
  // Two is new and takes the day of its tick. One is updated, yet keeps just its viewing of 2014:
  // the tick of 2024-01-01 says that it was seen, not that it was seen again.
  expect(await importArchive(file)).toBe('1 1 0 0')
  expect(await days()).toEqual(['2014-03-02', '2024-01-01'])
  await sendAll(database)
  await importArchive(file)
  expect(await unsent(database)).toEqual([])

  site.entries = [{ id: 2, film: 2, name: 'Two', day: '2024-01-02' }]
  await syncFeed()
  // A viewing on 2024-01-02 cannot explain a tick made the day before, so both days stay.
  expect(await days()).toEqual(['2014-03-02', '2024-01-02 2024-01-01'])
  site.entries.unshift({ id: 3, film: 2, name: 'Two', day: '2023-05-05' })
  await syncFeed()
  // A viewing on 2023-05-05 does explain the tick of 2024-01-01, so the real day takes its place.
  expect(await days()).toEqual(['2014-03-02', '2024-01-02 2023-05-05'])
})

it('a second run of the same archive leaves nothing to send and searches no more', async () => {
  const file = archive()
  await importArchive(file)
  await sendAll(database)
  site.asked = []
  expect(await importArchive(file)).toBe('0 0 2 0')
  // Both films are fetched by number and no search path is asked, so the first run's matches were
  // remembered.
  expect([await unsent(database), site.asked]).toEqual([[], ['/3/movie/1', '/3/movie/2']])
})

it('brings each entry of the feed once, and only what is new the next day', async () => {
  await syncFeed()
  site.asked = []
  // Known guids end the run before any request to TMDB; the new entry below then costs one
  // request, for its own film.
  expect([await syncFeed(), site.asked]).toEqual(['0 0 0 0', []])
  site.entries.unshift({ id: 4, film: 2, name: 'Two', day: '2024-03-04' })
  expect([await syncFeed(), site.asked]).toEqual(['0 1 0 0', ['/3/movie/2']])
})

it('knows viewings again in another time zone', async () => {
  await importArchive()
  const rounds = async () =>
    (await database.get('user_items').query().fetch()).map(({ timeInfo }) => timeInfo.length)
  const before = await rounds()
  // Midnight in Shanghai on 2024-03-01 is 08:00 on 29 February in Los Angeles, so comparing plain
  // local days would take each viewing for a new one.
  vi.stubEnv('TZ', 'America/Los_Angeles')
  try {
    await importArchive()
  } finally {
    // Set back even if the import throws, since the zone belongs to the whole process and later
    // tests would run in it.
    vi.stubEnv('TZ', 'Asia/Shanghai')
  }
  expect(await rounds()).toEqual(before)
})

it('knows reviews again that name no day, in another time zone', async () => {
  // 18:00 UTC is 02:00 on 2 March in Shanghai but still 1 March in London, so the two runs see
  // different local days for one entry.
  const day = 'Fri, 01 Mar 2024 18:00:00 +0000'
  site.entries = site.entries.slice(0, 1).map((entry) => ({ ...entry, day }))
  await syncFeed()
  await clearSyncedGuids(ME)
  vi.stubEnv('TZ', 'Europe/London')
  try {
    await syncFeed()
  } finally {
    vi.stubEnv('TZ', 'Asia/Shanghai')
  }
  const [item] = await database.get('user_items').query().fetch()
  expect(item?.timeInfo).toHaveLength(1)
})

it('finds works of other catalogues, and keeps apart films of one name', async () => {
  // The tmdb item has to be found by its number, as title and year differ from the feed's; the
  // douban one by title and year. The book shares title and year with film One and must stay
  // untouched.
  await addItems(database, [
    { id: 'douban', type: 2, origin: 'douban', did: '9', title: 'Two', pubdate: '2021', thumb: 50 },
    { id: 'tmdb', type: 2, origin: 'tmdb', did: '1', title: '一', pubdate: '2020' },
    { id: 'book', type: 1, origin: 'douban', did: '8', title: 'One', pubdate: '2021' },
  ])
  site.tmdb.set(3, { title: 'Two', year: '2021' })
  site.entries.push({ id: 0, film: 3, name: 'Two', day: '2024-02-01' })
  // One film named Two joins the douban item and the other is added, so a single item never takes
  // in both.
  expect(await syncFeed()).toBe('1 2 0 2')
  expect(await titles()).toEqual(['One', 'Two', 'Two', '一'])
  expect((await database.get('user_items').find('douban')).thumb).toBe(50)
})

it('leaves out what the user has deleted until an archive brings it back', async () => {
  await syncFeed()
  const items = await database.get('user_items').query().fetch()
  await database.write((writer) =>
    writer.markDeleted(
      'user_items',
      items.map(({ id }) => id),
    ),
  )
  await sendAll(database)
  // Otherwise the known guids would keep the entries out, and the deletion itself would not be put
  // to the test.
  await clearSyncedGuids(ME)
  expect(await syncFeed()).toBe('0 0 2 0')
  // The number of notes is left open here; what counts is that both films are added again.
  expect(await importArchive()).toMatch(/^2 0 0/)
})

const many = (count: number): Entry[] =>
  Array.from({ length: count }, (_, i) => ({
    id: i,
    film: 0,
    name: `Film ${String(i).padStart(3, '0')}`,
    day: '2024-01-01',
  }))

it('ends without a network, keeps what came before, and goes on from there', async () => {
  const { setTimeout: wait } = globalThis
  // Waits of one to four seconds shrink to nothing so that retries do not slow the test; other
  // timers keep their length.
  const hurry = (work: () => void, ms = 0) => wait(work, ms >= 1000 && ms <= 4000 ? 0 : ms)
  vi.stubGlobal('setTimeout', hurry)
  const file = archive(many(120))
  let asked = 0
  site.answer = () => {
    asked += 1
    // The first 70 requests get a 404, which writes the film without TMDB; from the 71st on the
    // connection is gone.
    if (asked > 70) throw new Error('offline')
    return { status: 404 }
  }
  await expect(importArchive(file)).rejects.toMatchObject({ code: 'NETWORK' })
  expect(await titles()).toHaveLength(70)
  expect(letterboxd.get()).toMatchObject({ stage: 'failed', mode: 'import' })
  vi.unstubAllGlobals()
  site.answer = undefined
  await importArchive(file)
  // 120 and not 190: the second run recognises the 70 films that the broken one had written.
  expect(await titles()).toHaveLength(120)
})

it('waits no day for TMDB, and writes the film without it', async () => {
  // The 86400 seconds are a full day, so a sync that obeyed the header would not end within the
  // test.
  site.answer = () => ({ status: 429, retryAfter: '86400' })
  const { unmatched, added } = await startLetterboxdRssSync(database)
  expect([unmatched, added]).toEqual([2, 2])
})

it('takes a review of nothing but opened tags in its stride', async () => {
  const [first] = site.entries
  // 300,000 characters in which no tag is ever closed: a pattern that looks for the end anew from
  // each "<" needs time that grows with the square of the length.
  if (first) first.review = '<i '.repeat(100_000)
  const began = process.cpuUsage()
  expect(await importArchive()).toBe('2 0 0 2')
  // Microseconds of work, whatever else the machine does.
  expect(process.cpuUsage(began).user).toBeLessThan(3_000_000)
})

it.each([
  ['feed, then archive', syncFeed, importArchive],
  ['archive, then feed', importArchive, syncFeed],
])('knows a note again that the user has edited: %s', async (_, first, second) => {
  // Another one of the same day is no edited one.
  const [one] = site.entries
  if (one) one.review = 'Calm'
  // Copied after the change above, so it has the same film and day as Calm and differs in id and
  // text. With one of the two edited, the other must not be taken for it.
  if (one) site.entries.push({ ...one, id: 9, review: 'Again' })
  await first()
  const notes = async () =>
    (await database.get('feeds').query().fetch()).map(({ content }) => content).sort()
  const before = await notes()
  expect(before).toEqual(['Again', 'Calm', 'Good'])
  const [note] = await database.get('feeds').query().fetch()
  const change = { content: 'Mine', content_json: '<p>Mine</p>' }
  await database.write((writer) => writer.update('feeds', note?.id ?? '', change))
  const after = await notes()
  await second()
  // Neither the old text comes back nor is the edited note replaced, although its words no longer
  // match the source.
  expect(await notes()).toEqual(after)
})

it('the feed brings no note back that came with the archive and was deleted', async () => {
  await importArchive()
  const [note] = await database.get('feeds').query().fetch()
  await database.write((writer) => writer.markDeleted('feeds', [note?.id ?? '']))
  await sendAll(database)
  await syncFeed()
  // The feed has not seen this entry before, so no guid holds it back; the deleted note itself has
  // to be recognised. An archive, which the user picks by hand, does restore it.
  expect(await database.get('feeds').query().fetch()).toHaveLength(1)
  await importArchive()
  expect(await database.get('feeds').query().fetch()).toHaveLength(2)
})

it('brings a second review of one day in a later run', async () => {
  await syncFeed()
  const [one] = site.entries
  // Same film and day as entry 3, but a guid of its own and another text, so it counts as a
  // further note.
  if (one) site.entries.unshift({ ...one, id: 9, review: 'Again' })
  expect(await syncFeed()).toBe('0 1 0 1')
})

it('knows a film again that came without TMDB, whose year is another there', async () => {
  site.tmdb = new Map()
  await importArchive()
  site.tmdb = new Map([
    [1, { title: 'Eins', year: '2022' }],
    [2, { title: 'Zwei', year: '2022' }],
  ])
  // The films were stored as One and Two of 2021. Neither title nor year agrees with TMDB now, so
  // they can be found again only by what Letterboxd calls them.
  expect(await syncFeed()).toBe('0 2 0 0')
  await clearSyncedGuids(ME)
  expect(await syncFeed()).toMatch(/^0 /)
})

it('gives a film that came without TMDB its name there once, unless the user has named it', async () => {
  site.answer = () => ({ status: 429, retryAfter: '86400' })
  await syncFeed()
  const [one] = await database
    .get('user_items')
    .query((q) => q.where('title', '=', 'One'))
    .fetch()
  // A name given by the user has to outlast the one that TMDB supplies later.
  await database.write((writer) => writer.update('user_items', one?.id ?? '', { title: 'Mine' }))

  site.answer = undefined
  site.tmdb = new Map([
    [1, { title: '一', year: '2021' }],
    [2, { title: '二', year: '2021' }],
  ])
  // The feed has still the entries of both.
  expect(await syncFeed()).toBe('0 2 0 0')
  expect(await titles()).toEqual(['Mine', '二'])
  const [two] = await database
    .get('user_items')
    .query((q) => q.where('title', '=', '二'))
    .fetch()
  // Back to the very name the film first came with. It must not be mistaken for one still waiting
  // for its TMDB title.
  await database.write((writer) => writer.update('user_items', two?.id ?? '', { title: 'Two' }))
  await clearSyncedGuids(ME)
  await syncFeed()
  expect(await titles()).toEqual(['Mine', 'Two'])
  // Nothing is left to retry: once matched, the entries count as synced.
  expect(await syncFeed()).toBe('0 0 0 0')
})

it.each<[string, () => Promise<unknown>]>([
  [
    'was added by a search',
    () =>
      addItems(database, [
        {
          id: 'mine',
          type: 2,
          origin: 'tmdb',
          did: '2',
          title: '二',
          tickets: { mediaType: 'movie' },
        },
      ]),
  ],
  [
    'came while TMDB was away',
    async () => {
      site.answer = () => ({ status: 429, retryAfter: '86400' })
      await syncFeed()
      site.answer = undefined
    },
  ],
  [
    'came with an archive while TMDB was away',
    async () => {
      site.answer = () => ({ status: 429, retryAfter: '86400' })
      await importArchive()
      site.answer = undefined
    },
  ],
])('another device leaves out a film that was deleted and %s', async (_, bring) => {
  site.entries = site.entries.filter(({ film }) => film === 2)
  await bring()
  const ids = (await database.get('user_items').query().fetch()).map(({ id }) => id)
  expect(ids).toHaveLength(1)
  // As a pull tells it.
  const answer = { time: 0, more: false, rows: {}, deleted: { user_items: ids } }
  await database.write((writer) => storeAnswer(writer, ME, answer, { lost: false }))
  await clearSyncedGuids(ME)
  expect(await syncFeed()).toBe('0 0 1 0')
  expect(await titles()).toEqual([])
})

it('keeps apart a film that TMDB knows from one of the same name that it does not', async () => {
  site.tmdb = new Map([[1, { title: 'Home', year: '2022' }]])
  site.entries = [
    { id: 2, film: 1, name: 'Home', day: '2024-03-02' },
    { id: 1, film: 0, name: 'Home', day: '2024-03-01' },
  ]
  // Searches fail while requests by number still work, so the first Home gets its TMDB data and
  // the second, without a number, stays unknown. The shared name must not join them.
  site.answer = (path) => (path.includes('/search/') ? { status: 404 } : undefined)
  expect(await syncFeed()).toBe('2 0 0 0')
})
