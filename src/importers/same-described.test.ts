/*
 * Checks when two services' descriptions count as one work: first how titles are folded, then how
 * people, years and release dates decide between books or films. The film cases override a few
 * fields of one base film, so that each row shows just what differs.
 */
import { expect, it } from 'vitest'
import { type DescribedWork, foldTitle, isSameDescribed } from './same-described'

it.each([
  ['三体Ⅱ：黑暗森林', '三体II 黑暗森林'],
  ['Les Misérables', 'les miserables'],
  ['パ・ド・ドゥ', 'パドドゥ'],
])('%s and %s are one title', (a, b) => {
  expect(foldTitle(a)).toBe(foldTitle(b))
})

// The dot between two digits stays, and a plus is a symbol, not punctuation, so it stays too. Kana
// voicing marks and Korean syllables are composed again after accents are taken from Latin
// letters.
it.each([
  ['Se7en 2.5', 'Se7en 25'],
  ['C', 'C++'],
  ['はる', 'ばる'],
  ['범죄도시 2', '공조 2'],
])('%s and %s are two titles', (a, b) => {
  expect(foldTitle(a)).not.toBe(foldTitle(b))
})

const book = (...author: string[]): DescribedWork => ({ type: 1, title: '活着', author })
const film = (more: Partial<DescribedWork>): DescribedWork => ({
  type: 2,
  title: '一一',
  author: ['吴念真', '金燕玲'],
  publisher: '杨德昌',
  pubdate: '2000-09-20',
  ...more,
})
/**
 * Such names never equal the Chinese ones, so the dates decide: 20 September and 6 October are 16
 * days apart, within the 31 allowed; 6 January is not.
 */
const FOREIGN = { author: ['Wu Nien-jen'], publisher: 'Edward Yang' }

it.each<[string, DescribedWork, DescribedWork, boolean]>([
  ['countries and roles', book('[中] 余华 著'), book('余华'), true],
  ['a role of its own', book('余华 编著'), book('余华著'), true],
  ['authors in one text', book('曹雪芹', '高鹗'), book('高鹗 曹雪芹'), true],
  ['one author more', book('曹雪芹', '高鹗'), book('曹雪芹'), false],
  ['nobody known', book('佚名'), book('佚名'), false],
  ['a book and its film', book('余华'), { ...book('余华'), type: 2 }, false],
  ['a director in common', film({}), film({ author: [], publisher: '某人 / 杨德昌' }), true],
  ['nobody in common', film({}), film({ author: ['某人'], publisher: '' }), false],
  ['another year', film({}), film({ pubdate: '2001' }), false],
  ['a series', film({ mediaType: 'movie' }), film({ mediaType: 'tv' }), false],
  ['names in another script', film({}), film({ ...FOREIGN, pubdate: '2000-10-06' }), true],
  [
    'names in another script, and one of several dates near',
    film({ pubdate: '2000', regionalDates: '2000-05-14(戛纳) / 2000-09-20(法国)' }),
    film({ ...FOREIGN, pubdate: '2000-05-15' }),
    true,
  ],
  ['and months apart', film({}), film({ ...FOREIGN, pubdate: '2000-01-06' }), false],
  ['music, which many call the same', { ...film({}), type: 3 }, { ...film({}), type: 3 }, false],
])('one work or two: %s', (_, a, b, same) => {
  // Swapping the sides must not change the answer.
  expect([isSameDescribed(a, b), isSameDescribed(b, a)]).toEqual([same, same])
})
