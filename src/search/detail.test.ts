/*
 * Tests when searchDetail answers from the store and when it asks a catalogue. The two site
 * modules and the report to the server are mocked, but kvStore is not, and nothing here empties it
 * between tests. So each test uses ids of its own, and a new one must do the same or it may find
 * an earlier detail.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { kvStore } from '@/platform/kv-store'
import type { CatalogueDetail, Work } from '@/types/search'
import { getCacheData, searchDetail } from './detail'
import { getDouBanItemDetailDescription } from './sites/douban-detail'
import { getTMDBDetail } from './sites/tmdb'
import { searchItem } from './work-lookup'

vi.mock('./sites/douban-detail', () => ({ getDouBanItemDetailDescription: vi.fn() }))
vi.mock('./sites/tmdb', () => ({ getTMDBDetail: vi.fn() }))
vi.mock('./work-lookup', () => ({ searchItem: vi.fn() }))

const fromDouban = vi.mocked(getDouBanItemDetailDescription)
const fromTmdb = vi.mocked(getTMDBDetail)

beforeEach(() => {
  vi.clearAllMocks()
})

test('a film is fetched once for its hit and its record, until it is refreshed', async () => {
  const hit: Work = { id: 42, did: '1234567', type: 2, origin: 'douban', title: '沙丘' }
  const movieDateKey = '["douban","1234567","",null]'
  const detail: CatalogueDetail = { desc: 'Sand', releaseDate: '2021' }
  fromDouban.mockResolvedValueOnce(detail)
  expect(await searchDetail(hit)).toEqual({ ...detail, movieDateKey })
  // The stored copy lacks movieDateKey, which is added on the way out.
  expect(await getCacheData(`subject-movie-detail-${movieDateKey}`)).toEqual(detail)

  // An older record, without its origin.
  const record = { ...hit, id: 'a', origin: '', image: 'p1.jpg' }
  // The empty origin resolves to douban, so the record shares the key of the hit and no second
  // request is made.
  expect(await searchDetail(record)).toEqual({ ...detail, movieDateKey })
  expect(fromDouban).toHaveBeenCalledTimes(1)

  // A detail that says nothing gives null and isn't stored, so the refresh leaves the earlier one
  // in place.
  fromDouban.mockResolvedValueOnce({ desc: '', genre: [] })
  expect(await searchDetail(record, { forceRefresh: true })).toBeNull()
  expect((await searchDetail(hit))?.desc).toBe('Sand')
})

test('works without an id never share a detail', async () => {
  const work: Work = { did: '', type: 4, origin: 'damai' }
  // An empty did gives an empty cache key, so nothing is read or stored and both calls reach the
  // catalogue.
  fromDouban.mockResolvedValueOnce({ desc: 'One' }).mockResolvedValueOnce({ desc: 'Other' })
  expect(await searchDetail(work)).toEqual({ desc: 'One' })
  expect(await searchDetail(work)).toEqual({ desc: 'Other' })
})

test('a book that was just fetched is reported to the server', async () => {
  const book: Work = { did: 7, type: 1, origin: 'wx-read', title: 'Dune', image: 'https://a.b/c' }
  fromDouban.mockResolvedValueOnce({ authors: ['Frank Herbert'], pages: '412页' })
  await searchDetail(book)
  await searchDetail(book)
  // The second call returns from the store before reportBook is reached.
  expect(searchItem).toHaveBeenCalledTimes(1)
  // Number('412页') is NaN, which becomes 0; the cover comes from the work, as the detail has no
  // pic.
  const report = { authors: ['Frank Herbert'], pages: 0, pic: 'https://a.b/c' }
  expect(vi.mocked(searchItem).mock.lastCall).toMatchObject([{ did: 7 }, report])
})

test('an imported film is asked for under its TMDB id', async () => {
  fromTmdb.mockResolvedValue({ desc: 'Sand' })
  const film = (tmdbId?: string): Work => ({
    did: 'dune',
    type: 2,
    origin: 'letterboxd',
    extra: { letterboxd: { tmdbId } },
  })
  expect(await searchDetail(film())).toBeNull()
  expect(fromTmdb).not.toHaveBeenCalled()
  await searchDetail(film('438631'))
  // The TMDB id takes the place of 'dune', and the kind falls back to 'movie' because neither
  // extra nor tickets names one.
  expect(fromTmdb.mock.lastCall).toMatchObject([{ did: '438631', mediaType: 'movie' }])
})

test('a series is asked for again until its episodes have come', async () => {
  const series: Work = { did: '70', type: 2, origin: 'tmdb', mediaType: 'tv' }
  const seasons = [{ id: 1, name: '第 1 季', season_number: 1 }]
  // With seasons present, seasonInfo must be a list for the detail to be stored. So {} is returned
  // but asked for again, while the empty list below is enough for the third call to come from the
  // store.
  const unread = { desc: 'North', seasons, seasonInfo: {} }
  const whole = { ...unread, seasonInfo: [] }
  fromTmdb.mockResolvedValueOnce(unread).mockResolvedValueOnce(whole)
  expect(await searchDetail(series)).toMatchObject(unread)
  expect(await searchDetail(series)).toMatchObject(whole)
  expect(await searchDetail(series)).toMatchObject(whole)
  expect(fromTmdb).toHaveBeenCalledTimes(2)
})

test('a failure is no detail, and a store that is full still answers', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const work: Work = { did: 8, type: 5, origin: 'igdb' }
  fromDouban.mockRejectedValueOnce(new Error('changed')).mockResolvedValueOnce({ desc: 'Game' })
  // The first call fails before it stores anything, so this rejection meets the second, which logs
  // it and still returns the detail.
  vi.spyOn(kvStore, 'set').mockRejectedValueOnce(new Error('full'))
  expect(await searchDetail(work)).toBeNull()
  expect(await searchDetail(work)).toEqual({ desc: 'Game' })
})
