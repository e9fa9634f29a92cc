/*
 * Checks how film dates are read, tied to a work and ranked against each other. The texts come
 * from a catalogue's detail, a search hit or the record, and a detail counts only when its
 * `movieDateKey` equals the key computed from the work. Most tests vary one film, so that each
 * expectation shows the effect of a single changed member.
 */
import { expect, test } from 'vitest'
import type { CatalogueDetail, Work } from '@/types/search'
import {
  fullMovieDate,
  movieDateChoice,
  movieDateForAdd,
  movieDateKey,
  movieDateSource,
  movieSearchDate,
  regionalMovieDate,
  resolvedMovieDate,
} from './film-dates'

/**
 * Has no media type, so whether it counts as a film or a series is left to the detail.
 */
const FILM: Work = { type: 2, origin: 'douban', did: 1234567 }

/** A detail that belongs to the work. */
const detailOf = (item: Work, detail: CatalogueDetail): CatalogueDetail => ({
  ...detail,
  movieDateKey: movieDateKey(item),
})

// A date is accepted only if it starts with the known year and is longer: "2020" adds nothing to
// 2020, and 2019 contradicts "2020-03-05". A known year that is itself unreadable, such as
// "2020年", rejects the text, while an empty one accepts any valid date.
test.each([
  [2020, '2020年3月5日', '2020-03-05'],
  ['2020', '2020-03-05(中国大陆)', '2020-03-05'],
  ['', '2020-03', '2020-03'],
  [2020, '2020', ''],
  [2019, '2020-03-05', ''],
  [2020, '2020-03-05 / 2020-01-01', ''],
  ['2020年', '2020-03-05', ''],
  [2021, '2021-02-29', ''],
])('with the year %s, "%s" gives "%s"', (year, text, date) => {
  expect(movieDateChoice(year, text)).toBe(date)
})

test('only a whole date is a full one, and several dates or a region make a regional one', () => {
  expect(['2020-03', '2020-02-29', '2021-02-29'].map(fullMovieDate)).toEqual(['', '2020-02-29', ''])
  const texts = ['2020-03-05(中国大陆)', '2020-03-05 / 2020-01-01', '2020-03-05', 2020]
  // The number 2020 is not regional because only strings can be.
  expect(texts.map(regionalMovieDate)).toEqual([true, true, false, false])
  expect(movieSearchDate('2020-03-05')).toEqual({ pubdate: '2020', sourceDate: '2020-03-05' })
  expect(movieSearchDate('2020-13')).toEqual({ pubdate: '', sourceDate: '' })
})

test('a film and the hit that it was added from have one key', () => {
  // The empty third member is the unknown media type, and null stands where no TMDB id applies.
  expect(movieDateKey(FILM)).toBe('["douban","1234567","",null]')
  expect(movieDateKey({ ...FILM, did: '1234567' })).toBe(movieDateKey(FILM))
  const imported: Work = { type: 2, origin: 'letterboxd', did: 'dune' }
  // Without a TMDB id an imported film gets no key, so no detail can match it.
  expect(movieDateKey(imported)).toBe('')
  const matched: Work = { ...imported, extra: { letterboxd: { tmdbId: '8', mediaType: 'tv' } } }
  expect(movieDateKey(matched)).toBe('["letterboxd","dune","tv","8"]')
})

test('a detail gives the premiere of a series and the release of a film, of its own work alone', () => {
  const dates = { premiereDate: '2020-01-01', releaseDate: '2021-01-01' }
  const source = (item: Work, detail: CatalogueDetail) =>
    movieDateSource(item, detailOf(item, detail))
  const series: Work = { ...FILM, origin: 'tmdb', tickets: { mediaType: 'tv' } }
  expect(source(series, dates)).toBe('2020-01-01')
  // The work says series and the detail says film, so neither date is trusted.
  expect(source(series, { ...dates, isTvSeries: false })).toBe('')
  expect(source(FILM, dates)).toBe('2021-01-01')
  expect(source(FILM, { ...dates, isTvSeries: true })).toBe('2020-01-01')
  // With no kind given on either side, a premiere without a release makes the work count as a
  // series.
  expect(source(FILM, { premiereDate: '2020-01-01' })).toBe('2020-01-01')
  expect(source({ ...FILM, extra: { pubdateEdited: true } }, dates)).toBe('')
  // The key was made for the series, so the film gets nothing from this detail.
  expect(movieDateSource(FILM, detailOf(series, dates))).toBe('')
})

test('a new film takes the full date where one is known', () => {
  const hit: Work = { ...FILM, origin: 'tmdb', pubdate: '2020', sourceDate: '2020-03-05' }
  expect(movieDateForAdd(hit, null)).toEqual({ pubdate: '2020-03-05' })
  // A source date of only a year is not full, so the hit's own `pubdate` is used.
  expect(movieDateForAdd({ ...hit, sourceDate: '2020' }, null)).toEqual({ pubdate: '2020' })
  const regionalDates = '2020-03-05(中国大陆)'
  const detail = detailOf(FILM, { releaseDate: regionalDates })
  expect(movieDateForAdd(FILM, detail)).toEqual({ pubdate: '2020-03-05', regionalDates })
})

test('a record shows the best date that it knows, unless the user set one', () => {
  const regional = '2020-03-05(中国大陆)'
  const record: Work = { ...FILM, pubdate: '2020', extra: { regionalDates: regional } }
  expect(resolvedMovieDate(record)).toEqual({ date: '2020-03-05', regional })
  const edited = { ...record, extra: { ...record.extra, pubdateEdited: true } }
  // The user's "2020" is not a full date, yet nothing replaces it; the regional text is still
  // reported.
  expect(resolvedMovieDate(edited)).toEqual({ date: '', regional })
  const hint = { key: movieDateKey(FILM), source: '2020-03-04' }
  const hinted = { ...record, extra: { ...record.extra, movieDateHint: hint } }
  // The hint wins over the regional dates because its key matches the record, and below a matching
  // detail wins over the hint.
  expect(resolvedMovieDate(hinted).date).toBe('2020-03-04')
  expect(resolvedMovieDate(hinted, detailOf(FILM, { releaseDate: '2020-03-03' })).date).toBe(
    '2020-03-03',
  )
})
