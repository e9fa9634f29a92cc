/*
 * Checks a local server that plays Letterboxd and TMDB: its feed, short links, search results and
 * export archives have to agree with one another. Requests for a site go through `ask`, which
 * sends them to the one local address and follows redirects there. The server is started once for
 * all the tests, so a day added by one of them is still there for those after it. The faulty
 * archives and the one of 5,000 films are built directly and unzipped in memory.
 */
import { load } from 'cheerio/slim'
import { strFromU8, Unzip, UnzipInflate, unzipSync } from 'fflate'
import { beforeAll, expect, it } from 'vitest'
import { LETTERBOXD_BASE, TMDB_BASE_URL } from '@/constants/sites'
import { type Outside, startOutside } from '../server.js'
import { BOMB, CLIMBER, exportArchive } from './archive.js'

const KEY = '0123456789abcdef0123456789abcdef'

let outside: Outside

beforeAll(async () => {
  outside = await startOutside()
  return () => outside.stop()
})

/** Follows the site to wherever it leads, as the relay does. */
async function ask(address: string): Promise<string> {
  // Only the path and the query stay in the URL. The host moves to a header, since all sites are
  // served from the same address.
  const { host, pathname, search } = new URL(address)
  const headers = { 'X-Outside-Host': host, 'User-Agent': 'Mozilla/5.0 (test)' }
  // Redirects are handled by hand because a location names the site itself: followed by `fetch`,
  // it would lead away from the local server. It has to be absolute, as `ask` parses it again.
  const answer = await fetch(outside.address + pathname + search, { headers, redirect: 'manual' })
  const next = answer.headers.get('location')
  return next ? ask(next) : answer.text()
}

const tmdb = async (path: string) =>
  JSON.parse(await ask(`${TMDB_BASE_URL}/3${path}${path.includes('?') ? '&' : '?'}api_key=${KEY}`))

/**
 * In XML mode names keep their case, so that `tmdb:movieId` can be selected; the colon needs a
 * backslash in a selector.
 */
const feed = async () => load(await ask(`${LETTERBOXD_BASE}/nomra/rss/`), { xml: true })

it('lists viewings, reviews, a rewatch, a series, a spoiler and a list, all known at TMDB', async () => {
  const page = await feed()
  const items = page('item')
    .toArray()
    .map((item) => page(item))
  const count = (selector: string, text: string) =>
    items.filter((item) => item.find(selector).text().includes(text)).length
  expect(count('guid', 'letterboxd-watch-')).toBeGreaterThan(5)
  expect(count('guid', 'letterboxd-review-')).toBeGreaterThan(5)
  expect(count('guid', 'letterboxd-list-')).toBe(1)
  expect(count('letterboxd\\:rewatch', 'Yes')).toBeGreaterThan(1)
  expect(count('description', 'may contain spoilers')).toBeGreaterThan(0)
  expect(page('tmdb\\:tvId').length).toBeGreaterThan(0)

  for (const item of items) {
    const film = item.find('tmdb\\:movieId').text()
    const series = item.find('tmdb\\:tvId').text()
    // An entry without either number has nothing to compare at TMDB.
    if (!film && !series) continue
    const detail = await tmdb(
      `/${film ? `movie/${film}` : `tv/${series}`}?append_to_response=credits`,
    )
    // Films have `release_date` and series `first_air_date`; of both only the year is compared.
    const date = detail.release_date ?? detail.first_air_date
    expect(date.slice(0, 4)).toBe(item.find('letterboxd\\:filmYear').text())
    expect(detail.credits.crew.length).toBeGreaterThan(0)
  }
})

it('has new entries after a day, above those of before', async () => {
  const guids = async () => {
    const page = await feed()
    return page('guid')
      .toArray()
      .map((guid) => page(guid).text())
  }
  const before = await guids()
  await fetch(`${outside.address}/day`, { method: 'POST' })
  // Index 1 means that exactly one entry was put on top. With 0 nothing would be new, and with -1
  // the old entry would be gone.
  expect((await guids()).indexOf(before[0] ?? '')).toBe(1)
})

/**
 * A line break ends a row only where a date and a comma follow, so one inside a quoted field does
 * not. The lookahead leaves the date in its row, and the first piece, the header, is dropped.
 */
const rows = (text: string): string[] => text.split(/\n(?=\d{4}-\d\d-\d\d,)/).slice(1)

it('exports an archive whose short links lead to the film pages and on to TMDB', async () => {
  const answer = await fetch(`${outside.address}/letterboxd.zip`)
  const files = unzipSync(new Uint8Array(await answer.arrayBuffer()))
  const watched = rows(strFromU8(files['watched.csv'] ?? new Uint8Array()))
  expect(watched.length).toBeGreaterThan(30)
  for (const row of watched) {
    // A name is either quoted, and may then hold commas, or has none. A row that does not match
    // leaves `link` empty, and `ask` then throws.
    const [, name = '', year, link = ''] = /,("[^"]+"|[^,]+),(\d{4}),(https:\S+)$/.exec(row) ?? []
    const page = await ask(link)
    const [, path] = /themoviedb\.org(\/(?:movie|tv)\/\d+)/.exec(page) ?? []
    const { release_date, first_air_date } = await tmdb(String(path))
    // The name is on both sides only to show in a failure which film it was.
    expect(`${name} ${release_date ?? first_air_date}`).toContain(`${name} ${year}-`)
  }
  const reviews = strFromU8(files['reviews.csv'] ?? new Uint8Array())
  expect(reviews).toContain('Mum & Dad this time.\nThey say')
  const entry = /https:\/\/boxd\.it\/\w+/.exec(reviews)?.[0] ?? ''
  expect(await ask(entry)).toContain('<h1>')
  expect(strFromU8(files['diary.csv'] ?? new Uint8Array())).toContain('constructor')
})

it('exports 5,000 films, which TMDB finds by name and year but for a few', async () => {
  const files = unzipSync(exportArchive({ films: 5000 }))
  const watched = rows(strFromU8(files['watched.csv'] ?? new Uint8Array()))
  expect(watched).toHaveLength(5000)
  // The first 11 characters are the date and its comma; without them the same film on two days
  // would count as two.
  expect(new Set(watched.map((row) => row.slice(11))).size).toBe(5000)
  const found: number[] = []
  for (const row of watched.slice(-100)) {
    const [, name = '', year] = row.split(',')
    const query = new URLSearchParams({ query: name, year: String(year) })
    const { results } = await tmdb(`/search/movie?${query}`)
    found.push(results.length)
  }
  // Of 100 films at least 98 have exactly one result. As one without any is required too, 98 or 99
  // can pass.
  expect(found.filter((count) => count === 1).length).toBeGreaterThan(97)
  expect(found).toContain(0)
})

it('makes archives of an enemy', () => {
  const cut = unzipSync(exportArchive({ fault: 'sizes' }))
  expect(cut['watched.csv']).toHaveLength(10)

  const climbing = unzipSync(exportArchive({ fault: 'climbing' }))
  const strays = Object.entries(climbing).filter(([, file]) => strFromU8(file).includes(CLIMBER))
  expect(strays.map(([path]) => path)).toEqual([
    '../watched.csv',
    '/../../diary.csv',
    '..\\ratings.csv',
  ])

  const bomb = exportArchive({ fault: 'bomb' })
  expect(bomb.length).toBeLessThan(BOMB / 500)
  let size = 0
  const unzip = new Unzip((file) => {
    // The handler has to be set before `start`. It only adds up lengths, so the unpacked bytes are
    // never held all at once.
    file.ondata = (_error, piece) => {
      size += piece.length
    }
    file.start()
  })
  // Without a decoder for deflate, `Unzip` can only read entries that are stored uncompressed.
  unzip.register(UnzipInflate)
  const piece = 4096
  for (let at = 0; at < bomb.length; at += piece) {
    unzip.push(bomb.subarray(at, at + piece), at + piece >= bomb.length)
  }
  expect(size).toBe(BOMB)
})
