/*
 * Feeds malformed data through a mocked `fetch` and compares what the service functions return.
 * Each row holds a name, the call, the server's data and the expected result.
 */
import { expect, it, vi } from 'vitest'

// Set before the dynamic imports below; static ones would be evaluated ahead of this line.
process.env.EXPO_PUBLIC_API_BASE = 'https://server.example/api'
const { fetchDiscover, fetchRecommendations } = await import('./discover')
const { getUserDetail } = await import('./profile')

/**
 * An object where a text, number or list is expected; the readers must give their default instead.
 */
const odd = { a: 1 }

it.each<[string, () => Promise<unknown>, unknown, unknown]>([
  [
    'a profile',
    () => getUserDetail('u'),
    { nickname: odd, avatar: 5, statistic: '{', follow: 1, username: 'secret' },
    { nickname: '', avatar: '5', statistic: null, follow: true },
  ],
  ['sections', () => fetchDiscover(1), odd, []],
  [
    'works',
    () => fetchDiscover(1),
    [
      null,
      {
        section: 'book_latest',
        groups: [
          {
            group: 'all',
            items: [null, { id: 7, title: 'T', author: [odd], type: 9, thumb: 5, stime: 'x' }],
          },
        ],
      },
      { section: odd, groups: odd },
    ],
    [
      {
        section: 'book_latest',
        layout: '',
        groups: [
          {
            group: 'all',
            items: [{ id: '7', title: 'T', image: '', origin: '', author: [], type: 1 }],
          },
        ],
      },
      { section: '', layout: '', groups: [] },
    ],
  ],
  [
    'recommendations',
    () => fetchRecommendations(1),
    { recommendations: [{ title: 'T', author: odd }, 5], total: odd },
    { recommendations: [{ title: 'T', author: '', reason: '' }], total: 0 },
  ],
])(
  'of an odd answer with %s only what screens can show gets into the app',
  async (_, ask, data, read) => {
    vi.spyOn(globalThis, 'fetch').mockResolvedValue(Response.json({ code: 200, data }))
    // A `username` that slipped through would fail the profile case, as `toEqual` rejects extra
    // keys unless their value is undefined.
    expect(await ask()).toEqual(read)
  },
)
