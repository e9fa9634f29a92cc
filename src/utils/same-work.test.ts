import { expect, test } from 'vitest'
import { isSameWork, type WorkIdentity } from './same-work'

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
  expect([isSameWork(a, b), isSameWork(b, a)]).toEqual([same, same])
})
