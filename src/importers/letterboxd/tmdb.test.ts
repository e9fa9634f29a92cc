import { beforeEach, expect, it, vi } from 'vitest'
import { kvStore } from '@/platform/kv-store'
import type { LetterboxdFilm } from './films'
import { matchLetterboxdFilmToTmdb, pickCandidate } from './tmdb'
import { TmdbMatches } from './tmdb-matches'

interface Reply {
  status?: number
  retryAfter?: string
  body?: unknown
  address?: string
}

const site = vi.hoisted(() => ({
  asked: [] as string[],
  answer: (_path: string): Reply => ({}),
}))

vi.mock('@/constants/sites', async (original) => ({
  ...(await original<object>()),
  TMDB_API_KEY: 'key',
}))
vi.mock('@/platform/http', async (original) => ({
  ...(await original<object>()),
  httpRequest: async (asked: string) => {
    const { host, pathname, searchParams } = new URL(asked)
    const year = searchParams.get('year') ?? ''
    const path = host === 'api.themoviedb.org' ? pathname.slice(2) + year : asked
    site.asked.push(path)
    const { status = 200, retryAfter = '', body = {}, address = asked } = site.answer(path)
    return {
      status,
      address,
      headers: new Headers({ 'Retry-After': retryAfter }),
      text: async () => (typeof body === 'string' ? body : JSON.stringify(body)),
    }
  },
}))

const film = (more: Partial<LetterboxdFilm> = {}): LetterboxdFilm => ({
  key: 'heat::1995',
  name: 'Heat',
  year: '1995',
  status: 'done',
  watchedDates: [],
  watchKeys: [],
  tags: [],
  reviews: [],
  ...more,
})

const waited: number[] = []
async function match(given: LetterboxdFilm) {
  const way = {
    ask: <T>(question: () => Promise<T>) => question(),
    wait: async (ms: number) => void waited.push(ms),
    matches: await TmdbMatches.load(),
  }
  const found = await matchLetterboxdFilmToTmdb(way, given)
  await way.matches.store()
  return found
}

beforeEach(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  site.asked = []
  waited.length = 0
  await kvStore.remove('letterboxd_tmdb_cache')
})

const result = (id: number, title: string, year: string, popularity = 0) => ({
  id,
  title,
  original_title: `Original ${id}`,
  release_date: year && `${year}-01-01`,
  popularity,
})

it.each([
  ['the exact year', '1995', 1, [result(1, 'Heat', '1996', 9), result(2, 'Héat!', '1995')], 2],
  ['the better known', '', 1, [result(1, 'Heat', ''), result(2, 'Heat', '1986', 3)], 2],
  [
    'none of another year',
    '1995',
    0,
    [result(1, 'Heat', '1996'), result(2, 'Heat', '')],
    undefined,
  ],
  ['none of another name', '1995', 1, [result(1, 'Heats', '1995')], undefined],
])('takes %s', (_, year, tolerance, results, id) => {
  expect(pickCandidate(results, 'Heat', year, tolerance)?.id).toBe(id)
})

it('keeps directors, writers and actors of a series where films have them', async () => {
  site.answer = () => ({
    body: {
      id: 7,
      name: '盗火线',
      original_name: 'Heat',
      first_air_date: '1995-12-15',
      episode_run_time: [50],
      number_of_episodes: 8,
      genres: [{ name: '剧情' }],
      created_by: [{ name: 'C' }],
      credits: {
        cast: Array.from({ length: 12 }, (_, i) => ({ name: `A${i % 11}` })),
        crew: [
          { name: 'D', job: 'Director' },
          { name: 'W', department: 'Writing' },
          { name: 'W', job: 'Story' },
        ],
      },
    },
  })
  const fallbackImage = 'file:///secret.jpg'
  const { metadata } = await match(film({ tmdbId: '7', mediaType: 'tv', fallbackImage }))
  expect(metadata).toMatchObject({
    did: 'tmdb_tv_7',
    title: '盗火线',
    subtitle: 'Heat',
    image: '',
    author: Array.from({ length: 10 }, (_, i) => `A${i}`),
    publisher: 'D / C',
    translator: 'W',
    pubdate: '1995-12-15',
    extra: { genre: ['剧情'], duration: 50, episodes: 8 },
    matched: true,
  })
})

it('asks the page of the film last, and remembers what it has found', async () => {
  site.answer = (path) => {
    if (path === 'https://boxd.it/a') {
      const body = '<a href="https://www.themoviedb.org/movie/949/">TMDB</a>'
      return { body, address: 'https://letterboxd.com/film/heat-1995/' }
    }
    return { body: path === '/movie/949' ? result(949, 'Heat', '1995') : { results: [] } }
  }
  const given = film({ filmUri: 'https://boxd.it/a' })
  expect(await match(given)).toMatchObject({
    film: { slug: 'heat-1995' },
    metadata: { did: 'tmdb_movie_949' },
  })
  const searches = ['/search/movie1995', '/search/movie', '/search/tv']
  expect(site.asked).toEqual([...searches, 'https://boxd.it/a', '/movie/949'])
  site.asked = []
  expect(await match(given)).toMatchObject({ film: { slug: 'heat-1995' } })
  expect(site.asked).toEqual(['/movie/949'])
})

it.each(['http://192.168.0.1/film', 'https://boxd.it.evil.example/a', 'http://boxd.it/a'])(
  'does not call %s, which an archive may name',
  async (filmUri) => {
    site.answer = () => ({ body: { results: [] } })
    const { metadata, unanswered } = await match(film({ filmUri, slug: 'heat' }))
    expect(site.asked).not.toContain(filmUri)
    expect([metadata.did, metadata.matched, unanswered]).toEqual(['heat', false, undefined])
  },
)

it.each([
  ['2', 429, [2000, 2000, 2000], false],
  ['', 503, [1000, 2000, 4000], false],
  ['61', 429, [], false],
  ['', 401, [], false],
  ['', 200, [1000, 2000, 4000], true],
])('after "%s" and %i it waits %j', async (retryAfter, status, pauses, unanswered) => {
  site.answer = () => ({ status, retryAfter, body: 'no JSON' })
  expect((await match(film())).unanswered).toBe(unanswered)
  expect(waited).toEqual(pauses)
})
