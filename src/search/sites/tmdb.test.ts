/*
 * Checks the search, the detail and the season reading against made-up answers. serveSites takes
 * the place of fetch, answers by address and records each request, so the tests can check the
 * order, paths and queries of what was asked as well as the results. The stubbed fetch is removed
 * after each test, so one test's answers cannot reach the next.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { serveSites } from './site-fixture'
import { getTMDBDetail, getTvSeason, searchTMDBItem } from './tmdb'

// vi.hoisted runs ahead of the imports, so a setting that is read while the modules load already
// has these values.
vi.hoisted(() => {
  process.env.EXPO_PUBLIC_TMDB_API_KEY = 'key'
  process.env.EXPO_PUBLIC_TMDB_IMAGE_BASE = 'https://image.example'
  process.env.EXPO_PUBLIC_IMAGE_HOST = 'https://own.example'
})

// The void keeps the hook from returning the spy: Vitest takes a returned function for a cleanup
// and would call it.
beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue())
afterEach(() => vi.unstubAllGlobals())

it('finds films and series, and no people', async () => {
  const asked = serveSites(() => ({
    results: [
      { media_type: 'person', id: 1, name: '某人' },
      {
        media_type: 'movie',
        id: 2,
        title: '花',
        original_title: 'Hana',
        original_language: 'ja',
        release_date: '2019-05',
        poster_path: '/h.jpg',
        overview: '春天',
      },
      {
        media_type: 'tv',
        id: 3,
        name: '山',
        original_language: 'zh',
        first_air_date: '2019-13-01',
      },
    ],
  }))
  // The film has the subtitle "Hana" because its language is not zh; the series is in zh and gets
  // none. Its date has a month 13, so both date fields come out empty.
  const shared = { author: [], type: 2, origin: 'tmdb' }
  expect(await searchTMDBItem('花 & 山')).toEqual([
    {
      ...shared,
      id: 2,
      title: '花',
      subtitle: 'Hana',
      image: 'https://image.example/t/p/w342/h.jpg',
      pubdate: '2019',
      sourceDate: '2019-05',
      description: '春天',
      mediaType: 'movie',
    },
    {
      ...shared,
      id: 3,
      title: '山',
      subtitle: '',
      image: '',
      pubdate: '',
      sourceDate: '',
      description: '',
      mediaType: 'tv',
    },
  ])
  // The space and the ampersand are encoded, so the keyword stays a single parameter.
  expect(asked[0]?.url.search).toBe(
    `?page=1&query=${encodeURIComponent('花 & 山')}&include_adult=true&language=zh&api_key=key`,
  )
  // The second page is refused before a request is made, so the count stays at one.
  expect(await searchTMDBItem('花', 2)).toEqual([])
  expect(asked).toHaveLength(1)
})

/**
 * Season 2 has the latest date and season 3 has none, hence the order 2, 1, 3 expected below.
 */
const SEASONS = [
  { id: 11, name: '第 1 季', season_number: 1, air_date: '2019-01-04' },
  { id: 12, name: '第 2 季', season_number: 2, air_date: '2021-03-02' },
  { id: 13, name: '第 3 季', season_number: 3, air_date: null },
]
const CREDITS = {
  cast: [{ name: '甲' }, { name: '乙' }],
  crew: [
    { name: '丙', job: 'Director' },
    { name: '丁', job: 'Writer' },
    { name: '戊', job: 'Screenplay' },
  ],
}

it('tells of a series with the season that aired last', async () => {
  const asked = serveSites(({ pathname }) => {
    if (pathname.endsWith('/credits')) return CREDITS
    if (pathname.includes('/season/')) {
      return { episodes: [{ id: 9, episode_number: 1, still_path: '/s.jpg' }, { id: 10 }] }
    }
    return {
      id: 7,
      seasons: SEASONS,
      first_air_date: '2019-01-04',
      number_of_episodes: 20,
      episode_run_time: [],
      genres: [{ name: '剧情' }],
      poster_path: '/p.jpg',
    }
  })
  // The item has no mediaType of its own, so the kind comes from its tickets.
  const detail = await getTMDBDetail({ did: '7', tickets: { mediaType: 'tv' } })
  expect(detail).toMatchObject({
    isTvSeries: true,
    premiereDate: '2019-01-04',
    releaseDate: '',
    episodes: 20,
    duration: 0,
    genre: ['剧情'],
    poster_path: 'https://image.example/t/p/w780/p.jpg',
    actor: ['甲', '乙'],
    director: ['丙'],
    scriptwriter: ['丁'],
    seasonInfo: [
      { id: 9, image: 'https://image.example/t/p/w300/s.jpg' },
      { id: 10, image: '' },
    ],
  })
  expect(detail?.seasons?.map((season) => season.season_number)).toEqual([2, 1, 3])
  // The season is asked for after the series, whose answer names it, and the credits come last.
  expect(asked.map(({ url }) => url.pathname)).toEqual([
    '/3/tv/7',
    '/3/tv/7/season/2',
    '/3/tv/7/credits',
  ])
})

it('keeps the cover that the user has uploaded, and what it has when the credits fail', async () => {
  const film = {
    id: 7,
    overview: '春天',
    release_date: '2020-01-01',
    runtime: 99,
    poster_path: '/p',
  }
  serveSites(({ pathname }) => (pathname.endsWith('/credits') ? 500 : film))
  const image = 'https://own.example/mine.jpg'
  expect(await getTMDBDetail({ did: 7, image })).toMatchObject({
    poster_path: image,
    backdrop_path: image,
    desc: '春天',
    releaseDate: '2020-01-01',
    duration: 99,
    director: [],
  })
})

// An answer with another id counts as none and gives the empty detail. In the second case the id
// fits, but the genres cannot be read, so the whole operation gives null.
it.each([
  ['another work', { id: 8, overview: '别的' }, { desc: '', isTvSeries: true }],
  ['genres that are no list', { id: 7, genres: 'x' }, null],
])('does not take %s for an answer', async (_case, answer, expected) => {
  serveSites(() => answer)
  const detail = await getTMDBDetail({ did: '7', mediaType: 'tv' })
  if (expected) expect(detail).toMatchObject(expected)
  else expect(detail).toBeNull()
})

// With its slashes and question mark unencoded, this id would lead to a film instead of a season.
it('keeps ids inside their part of the path', async () => {
  const asked = serveSites(() => 404)
  await getTvSeason('../movie/1?x=', '2')
  expect(asked[0]?.url.pathname).toBe('/3/tv/..%2Fmovie%2F1%3Fx%3D/season/2')
})
