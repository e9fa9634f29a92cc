/*
 * Checks how type, catalogue and detail of a work decide its form: labels, which credits are
 * lists, which are shown, and whether a "movie" is a film or a series. Further tests cover labels
 * by type, words after numbers, the splitting of names, and the way of a film's credits from a
 * record to a detail and back.
 */
import { expect, test } from 'vitest'
import type { TypeKey } from '@/types/item'
import type { CatalogueDetail, Work } from '@/types/search'
import { entryFields, localeKeyMapping, splitCredits, unitKey } from './entry-fields'
import { mapLocalItemToRemote, mapRemoteDetailToLocalItem } from './item-mapping'

/**
 * In alphabetical order, because the tests sort what they compare with it.
 */
const CREDITS = ['author', 'publisher', 'translator']
const premiereDate = '2020-01-01'

/** Label of the author, lists, credits and teams: what differs most. */
test.each<[TypeKey, string, string, string[], string[], string[]]>([
  ['book', 'douban', 'record_edit_book_auth', ['author', 'translator'], CREDITS, []],
  ['movie', 'tmdb', 'entry_actor', CREDITS, CREDITS, []],
  ['sound', 'manbo', 'entry_voice', CREDITS, ['author', 'publisher'], []],
  ['sound', 'ximalay', 'entry_host', ['author', 'translator'], ['author', 'publisher'], []],
  ['sound', 'kuwo', 'record_edit_music_auth', ['author', 'translator'], CREDITS, []],
  ['show', 'maoyan', 'entry_venue', ['publisher', 'translator'], CREDITS, []],
  ['show', '', 'entry_performer', CREDITS, CREDITS, []],
  ['entertainment', 'douban', 'entry_game_author', CREDITS, CREDITS, CREDITS],
  ['entertainment', 'mtdp', 'record_edit_entertainment_auth', CREDITS, CREDITS, ['translator']],
])('the fields of a %s from "%s"', (type, origin, author, lists, credits, teams) => {
  // The origin picks a variant laid over the plain layout of the type; the empty one finds none
  // and shows the plain layout.
  const fields = entryFields(type, { origin })
  expect(fields.labels.author).toBe(author)
  expect([...fields.lists].sort()).toEqual(lists)
  expect([...fields.credits].sort()).toEqual(credits)
  expect(fields.teamCredits).toEqual(teams)
})

test('a book keeps its own order, and a program shows a translator that it has', () => {
  expect(entryFields('book').keys.join()).toBe(
    'type,title,subtitle,cover,desc,pubdate,page,author,translator,publisher',
  )
  // For this origin the translator is hidden while it is empty. A name in the work brings it back,
  // and so does a scriptwriter in the detail, as the next case shows.
  const filled = entryFields('sound', { origin: 'ximalay', translator: 'Li' })
  expect(filled.credits).toEqual(CREDITS)
  expect(entryFields('sound', { origin: 'geek' }, { scriptwriter: ['Li'] }).credits).toEqual(
    CREDITS,
  )
})

// A told media type wins: "movie" makes a film with one episode, and "tv" on the tickets outranks
// `isTvSeries: false`. With nothing told, a premiere date or 12 episodes make a series. A film
// leaves the episodes open when it is from "bangumi", or when it has a premiere but no release
// date, as in the second row.
test.each<[Work, CatalogueDetail, string, string]>([
  [{ mediaType: 'movie', origin: 'hongguo' }, { premiereDate }, 'entry_movie_date', '1'],
  [{}, { isTvSeries: false, premiereDate }, 'entry_movie_date', ''],
  [{}, { premiereDate }, 'entry_tv_date', ''],
  [{ extra: { episodes: 12 } }, {}, 'entry_tv_date', ''],
  [{ origin: 'bangumi' }, {}, 'entry_movie_date', ''],
  [{ tickets: { mediaType: 'tv' } }, { isTvSeries: false }, 'entry_tv_date', ''],
])('film or series: %j with %j', (item, detail, dateLabel, episodes) => {
  const { labels, defaultEpisodes } = entryFields('movie', item, detail)
  expect([labels.pubdate, defaultEpisodes]).toEqual([dateLabel, episodes])
})

test('labels by type number, digits or key', () => {
  // Digits in a text count as a number, other texts are looked up as keys. An unknown key ends
  // with the book's label, an unknown number such as 7 with the film's.
  const types = [4, 'show', '3', 'no type', 7]
  expect(types.map((type) => localeKeyMapping('author', type))).toEqual([
    'record_edit_movie_auth',
    'record_edit_movie_auth',
    'record_edit_music_auth',
    'record_edit_book_auth',
    'record_edit_movie_auth',
  ])
  // Only 1 takes the singular, also as text. An empty value counts as 0 and takes the plural; a
  // title is no number and has no word.
  expect([unitKey('page', '1'), unitKey('page', ''), unitKey('title', 1)]).toEqual([
    'entry_page',
    'entry_pages',
    null,
  ])
})

test('names in a text are split, those in a list are not', () => {
  // Two separators in a row and one at the end leave no empty names.
  expect(splitCredits('余华、莫言 / 苏童;；阿城\n')).toEqual(['余华', '莫言', '苏童', '阿城'])
  // The slash would split a text, but an entry of a list is one name. Blank entries drop out, and
  // the number becomes text.
  expect(splitCredits(['AC/DC', ' ', 3])).toEqual(['AC/DC', '3'])
  expect(splitCredits(null)).toEqual([])
})

test("a film's credits stand in other members of a detail than of a record", () => {
  const record: Work = { publisher: '辛爽 / 于小千，潘依然', author: ['范伟'], pubdate: '2023' }
  // For type 2 the record's `publisher` holds the directors and its `author` the actors. The one
  // text is split into a list here and joined again below, now with the same separator throughout.
  const detail = mapLocalItemToRemote(2, record)
  expect(detail).toMatchObject({
    director: ['辛爽', '于小千', '潘依然'],
    actor: ['范伟'],
    releaseDate: '2023',
  })
  expect(mapRemoteDetailToLocalItem(2, detail)).toMatchObject({
    publisher: '辛爽 / 于小千 / 潘依然',
    translator: '',
    desc: '正在接入中...',
  })
})
