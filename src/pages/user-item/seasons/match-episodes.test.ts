/*
 * Runs the matching over small folders given as lists of names and compares which name each
 * episode number gets. The cases cover both ways of matching: by a pattern taken from two names
 * that differ in a number, and by scanning for numbers when no such pair is found.
 */
import { expect, test } from 'vitest'
import { matchEpisodes } from './match-episodes'

/**
 * Makes a drive entry from a name alone: a closing slash makes a folder, and the ending sets the
 * category. The name doubles as file id.
 */
const entry = (name: string) => {
  const [, kind = 'video'] = /\.(ass|jpg|mkv|mp4)$/.exec(name) ?? []
  const category = { ass: 'others', jpg: 'image' }[kind] ?? 'video'
  return name.endsWith('/')
    ? { drive_id: 'd', file_id: name, name: name.slice(0, -1), type: 'folder' }
    : { drive_id: 'd', file_id: name, name, type: 'file', category }
}

// In the case of three digits, E111 differs from E101 in the middle digit, and the pattern widens
// to the whole number, so E1000 fits too. E10.mkv and E9.mkv are compared index by index from the
// end of the first, where no digit stands, so the scan takes over.
test.each<[string, string, string[], Record<number, string>]>([
  [
    'the number alone differs',
    'Show.S01E05.mkv',
    ['Show.S01E04.mkv', 'Show.S01E05.mkv', 'Show.S01E12.mkv', 'Trailer.mkv'],
    { 4: 'Show.S01E04.mkv', 5: 'Show.S01E05.mkv', 12: 'Show.S01E12.mkv' },
  ],
  [
    'a space stands before the number',
    'Show 5.mkv',
    ['Show 5.mkv', 'Show 6.mkv'],
    { 5: 'Show 5.mkv', 6: 'Show 6.mkv' },
  ],
  [
    'signs of patterns in the names',
    '[组] 剧 (1080p) 01+.mp4',
    ['[组] 剧 (1080p) 01+.mp4', '[组] 剧 (1080p) 02+.mp4', '组 剧 1080p 03.mp4'],
    { 1: '[组] 剧 (1080p) 01+.mp4', 2: '[组] 剧 (1080p) 02+.mp4' },
  ],
  [
    'three digits, of which the middle one differs last',
    'E101.mkv',
    ['E101.mkv', 'E111.mkv', 'E1000.mkv'],
    { 101: 'E101.mkv', 111: 'E111.mkv', 1000: 'E1000.mkv' },
  ],
  [
    'of two files with one number the later counts',
    'E1.mkv',
    ['E2.mkv', 'E1.mkv', 'new E2.mkv'],
    { 1: 'E1.mkv', 2: 'new E2.mkv' },
  ],
  [
    'names of two lengths are scanned for their numbers',
    'E9.mkv',
    ['E10.mkv', 'E9.mkv'],
    { 9: 'E9.mkv', 10: 'E10.mkv' },
  ],
  [
    'the season counts as a number, the ending and longer numbers do not',
    'a.S01E05.mp4',
    ['a.S01E05.mp4', 'b.1999.mp4'],
    { 1: 'a.S01E05.mp4', 5: 'a.S01E05.mp4' },
  ],
  [
    'subtitles, pictures and folders beside the episodes',
    '第1集.mp4',
    ['第1集/', '第2集/', '第1集.ass', '第2集.jpg', '第1集.mp4', '第10集.mp4'],
    { 1: '第1集.mp4', 10: '第10集.mp4' },
  ],
  ['the linked film is alone', 'Film.mkv', ['Film.mkv'], {}],
])('files are matched when %s', (_case, linked, names, expected) => {
  const found = matchEpisodes(names.map(entry), linked)
  expect(Object.fromEntries([...found].map(([number, { name }]) => [number, name]))).toEqual(
    expected,
  )
})
