/*
 * Checks when two descriptions mean one work, and that a lookup among records keeps to the same
 * rule. The number 1396 is reused across catalogues, types and media types, so a match on the
 * number alone would fail.
 */
import { expect, test } from 'vitest'
import { finderAmong, isSameWork, numbersOf, type WorkIdentity } from './same-work'

const FILM: WorkIdentity = { did: '1396', origin: 'tmdb', type: 2, mediaType: 'movie' }

test.each<[string, WorkIdentity, WorkIdentity, boolean]>([
  ['a number as number and as text', FILM, { ...FILM, did: 1396 }, true],
  ['a film and the series of its number', FILM, { ...FILM, mediaType: 'tv' }, false],
  ['another catalogue', FILM, { did: '1396', origin: 'douban', type: 2 }, false],
  ['a catalogue whose types changed', FILM, { did: '1396', origin: 'tmdb', type: 5 }, true],
  ['an old record that names no catalogue', FILM, { did: '1396', origin: '', type: 2 }, true],
  ['a book that names no catalogue', FILM, { did: '1396', origin: '', type: 1 }, false],
  [
    'a work typed in by hand, at its owner and with others',
    { did: 'a1', origin: '0123456789abcdef01234567', type: 4 },
    { did: 'a1', origin: 'local', type: 4 },
    true,
  ],
  ['no numbers', { did: '', origin: 'tmdb' }, { did: '', origin: 'tmdb' }, false],
  ['no number on one side', FILM, { origin: 'tmdb' }, false],
])('one work or two: %s', (_, a, b, same) => {
  // Asked both ways round, since the answer must not depend on which description comes first.
  expect([isSameWork(a, b), isSameWork(b, a)]).toEqual([same, same])
})

test('a ranking’s work is found by any of its numbers, and not by a namesake', () => {
  const [series, book] = [
    { did: '1396', origin: 'tmdb', type: 2, tickets: { mediaType: 'tv' as const } },
    { did: '1396', origin: 'wx-read', type: 1 },
  ]
  // All three works share the number 1396 and the book comes first, so the finder has to check
  // each candidate instead of taking the first.
  const find = finderAmong([book, FILM, series, { did: '' }])
  const ranked = (mediaType: 'movie' | 'tv', ...origins: string[]) =>
    find(
      ...numbersOf({
        originList: origins.map((origin) => ({ id: '1396', origin })),
        type: 2,
        mediaType,
      }),
    )
  // No record matches the douban number, so the search moves on to the tmdb one, where the media
  // type picks the series over the film.
  expect(ranked('tv', 'douban', 'tmdb')).toBe(series)
  expect(ranked('movie', 'tmdb')).toBe(FILM)
  expect(ranked('movie', 'douban')).toBeUndefined()
  // A record with an empty number is in the list, yet empty never equals empty here.
  expect(find({ did: '' })).toBeUndefined()
})
