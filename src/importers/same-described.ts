import { COMMON } from '@/constants/common'
import type { ItemType } from '@/types/item'
import type { MediaType } from '@/types/search'
import { toMillis } from '@/utils/days'
import { extractYear } from './letterboxd/keys'

/** A work as its service tells of it. */
export interface DescribedWork {
  type: ItemType
  title: string
  /** Of a film its actors. */
  author: readonly string[]
  /** Of a film its directors, with slashes between them. */
  publisher?: string
  /** With them, dates of a film's release, each with its region. */
  pubdate?: string
  regionalDates?: string
  mediaType?: MediaType
  /** When the user was through with it, in milliseconds. */
  finished?: number
}

/**
 * A title as it sounds: services differ in spaces, signs and widths. What stands between two digits stays,
 * as in "2.5".
 */
export function foldTitle(title: string): string {
  const plain = title
    .normalize('NFKD')
    .replace(/([a-z])[\u0300-\u036f]+/gi, '$1')
    .normalize('NFKC')
    .toLowerCase()
  return plain.replace(/[\p{P}\p{Z}\p{C}]+/gu, (signs, at: number) => {
    const around = [plain[at - 1], plain[at + signs.length]]
    return around.every((sign = '') => /\d/.test(sign)) ? signs : ''
  })
}

/** Services put them where nobody is known. */
const NOBODY = ['佚名', '暂缺', '无名氏', '未知', '不详', 'anonymous', 'unknown']
const BRACKETS = /[([{（［【〔「][^)\]}）］】〕」]*[)\]}）］】〕」]/g
const WORDS = /[\u3400-\u9fff]+|[^\s\p{P}\u3400-\u9fff]+/gu

/** The words of all authors, as some services have them in one text; in brackets stand their countries. */
function writersOf({ author }: DescribedWork): string {
  const words = author.join(' ').normalize('NFKC').toLowerCase().replace(BRACKETS, ' ').match(WORDS)
  const names = (words ?? [])
    // Written beside the name or with it, which has two characters at least.
    .map((word) => word.replace(word.length > 2 ? /[著编绘]+$/ : /^[著编绘]+$/, ''))
    .filter((word) => word && !NOBODY.includes(word))
  return [...new Set(names)].sort().join(' ')
}

const makersOf = ({ author, publisher = '' }: DescribedWork): string[] =>
  [...author, ...publisher.split('/')]
    .map(foldTitle)
    .filter((name) => name && !NOBODY.includes(name))

const isChinese = (name: string): boolean => /[\u3400-\u9fff]/.test(name)

/** Whether the names of one side are all Chinese, and none of the other. */
const areApart = (ones: readonly string[], others: readonly string[]): boolean =>
  (ones.every(isChinese) && !others.some(isChinese)) ||
  (others.every(isChinese) && !ones.some(isChinese))

const MONTH_MS = 31 * 24 * 60 * 60_000

const datesOf = ({ pubdate = '', regionalDates = '' }: DescribedWork): number[] =>
  (`${pubdate} ${regionalDates}`.match(/\d{4}-\d{2}-\d{2}/g) ?? []).map(toMillis)

function areSameFilm(a: DescribedWork, b: DescribedWork): boolean {
  const year = extractYear(a.pubdate)
  if (!year || year !== extractYear(b.pubdate)) return false
  if (a.mediaType && b.mediaType && a.mediaType !== b.mediaType) return false
  const [ones, others] = [makersOf(a), makersOf(b)]
  if (ones.length === 0 || others.length === 0) return false
  if (ones.some((name) => others.includes(name))) return true
  // The same people may be there under Chinese names and under their own.
  return (
    areApart(ones, others) &&
    datesOf(a).some((date) => datesOf(b).some((other) => Math.abs(date - other) <= MONTH_MS))
  )
}

/** Whether two services tell of one work; in doubt they do not. Only books and films can be told so. */
export function isSameDescribed(a: DescribedWork, b: DescribedWork): boolean {
  if (a.type !== b.type || !foldTitle(a.title) || foldTitle(a.title) !== foldTitle(b.title))
    return false
  if (a.type === COMMON.MOVIE) return areSameFilm(a, b)
  return a.type === COMMON.BOOK && writersOf(a) !== '' && writersOf(a) === writersOf(b)
}
