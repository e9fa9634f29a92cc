import { COMMON } from '@/constants/common'
import { isoText, readNames, readObject } from '@/db/columns'
import { roundColumns } from '@/db/conversions'
import type { Row } from '@/db/schema'
import type { RowChange } from '@/db/writer'
import type { ItemType } from '@/types/item'
import type { UserItemExtra } from '@/types/record'
import { getLargeCoverImage, isWereadSmallCover } from '@/utils/images'
import { entriesOf, type Fields, fieldsOf } from '@/utils/json'
import { textOf } from '@/utils/text'
import { roundsOf } from '../row-rounds'
import {
  fetchAllReviews,
  getWereadBookInfo,
  getWereadBookmarkList,
  getWereadBookProgress,
  normalizeWereadPublishTime,
} from './client'
import { findWholeBookRating, type WereadNotes } from './notes'
import { finishedAt, mergeProgressTimeInfo } from './progress'
import { finite, millisOf } from './values'

export const WEREAD_ORIGIN = 'wx-read'

type Item = Row<'user_items'>
type ItemChange = RowChange<'user_items'>
type Watermark = NonNullable<UserItemExtra['weread']>

/** A book or an album as the shelf and the notebooks name it. */
export interface WereadWork {
  did: string
  /** Its id follows from it. */
  name: string
  type: ItemType
  /** Whether the row lacks something of it. */
  hasNews(row: Item): boolean
  /** Asks for the rest of it. */
  read(): Promise<WereadUpdate>
}

export interface WereadUpdate {
  work: WereadWork
  /** What it adds to a row, which may be the empty one: nothing that the user has entered is replaced. */
  merged(row: Item): ItemChange
  /** When the book was read to its end; 0 when it was not. */
  finished?: number
  notes?: WereadNotes
}

const trimmed = (value: unknown): string => textOf(value).trim()

export const extraOf = (row: Item): UserItemExtra => readObject<UserItemExtra>(row.extra)

function watermarkChanged(stored: Watermark | undefined, fresh: Watermark): boolean {
  if (!stored) return true
  const { readUpdateTime, notebookSort } = fresh
  return (
    (readUpdateTime !== undefined && readUpdateTime !== stored.readUpdateTime) ||
    (notebookSort !== undefined && notebookSort !== stored.notebookSort) ||
    fresh.reviewCount !== stored.reviewCount ||
    fresh.noteCount !== stored.noteCount
  )
}

interface Described {
  title: unknown
  author: unknown
  desc: unknown
  image: string
}

/** What the row does not say yet. */
function described(row: Item, { title, author, desc, image }: Described): ItemChange {
  const names = readNames(row.author).length === 0 ? [trimmed(author)].filter(Boolean) : []
  return {
    ...(!row.title && { title: textOf(title) }),
    ...(names.length > 0 && { author: names }),
    ...(!row.desc && { desc: textOf(desc) }),
    ...(!row.image && { image }),
  }
}

interface Candidate {
  bookId: string
  book: Fields
  notebook?: Fields
}

function makeWatermark({ notebook = {} }: Candidate, book: Fields, progress: Fields = {}) {
  const deepLink = textOf(book.deepLink)
  const watermark: Watermark = {
    ...(deepLink && { deepLink }),
    readUpdateTime: finite(book.readUpdateTime) || finite(progress.updateTime) || undefined,
    notebookSort: finite(notebook.sort),
    reviewCount: finite(notebook.reviewCount) ?? 0,
    noteCount: finite(notebook.noteCount) ?? 0,
  }
  return watermark
}

const genresOf = (row: Item): unknown[] => {
  const { genre } = extraOf(row)
  return Array.isArray(genre) ? genre : []
}

const mergeGenres = (genres: unknown[], category: unknown): string[] => [
  ...new Set([...genres.map(textOf), trimmed(category)].filter((genre) => genre.trim())),
]

const differ = (a: unknown, b: unknown): boolean => JSON.stringify(a) !== JSON.stringify(b)

function bookHasNews(row: Item, candidate: Candidate): boolean {
  const { book } = candidate
  const { weread } = extraOf(row)
  const genres = genresOf(row)
  return (
    watermarkChanged(weread, makeWatermark(candidate, book)) ||
    (textOf(book.deepLink) !== '' && book.deepLink !== weread?.deepLink) ||
    differ(mergeGenres(genres, book.category), genres) ||
    (!row.title && textOf(book.title) !== '') ||
    (!row.image && textOf(book.cover) !== '') ||
    isWereadSmallCover(row.image)
  )
}

const withoutEmpty = (fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => Boolean(value)))

const NOTHING = { highlights: [], chapters: [] }

async function readBook(candidate: Candidate) {
  const { bookId, book: shelved, notebook = {} } = candidate
  const [info, { book: progress }, { highlights, chapters }, reviews] = await Promise.all([
    getWereadBookInfo(bookId),
    getWereadBookProgress(bookId),
    Number(notebook.noteCount) > 0 ? getWereadBookmarkList(bookId) : NOTHING,
    Number(notebook.reviewCount) > 0 ? fetchAllReviews(bookId) : [],
  ])
  const { category, deepLink, readUpdateTime } = shelved
  const book = {
    ...shelved,
    ...withoutEmpty(info),
    // The next run compares with the shelf, which may tell them otherwise.
    ...withoutEmpty({ category, deepLink, readUpdateTime }),
  }
  return { book, progress: fieldsOf(progress), notes: { bookId, highlights, chapters, reviews } }
}

function mergedBook(
  row: Item,
  candidate: Candidate,
  { book, progress, notes }: Awaited<ReturnType<typeof readBook>>,
): ItemChange {
  const extra = extraOf(row)
  const genres = genresOf(row)
  const genre = mergeGenres(genres, book.category)
  const deepLink = extra.weread?.deepLink
  const before = roundsOf(row)
  const timeInfo = mergeProgressTimeInfo(before, progress, extra.weread?.readUpdateTime)
  const rating = findWholeBookRating(notes.reviews)
  const cover = isWereadSmallCover(row.image) ? row.image : textOf(book.cover)
  return {
    ...described(isWereadSmallCover(row.image) ? { ...row, image: '' } : row, {
      title: book.title,
      author: book.author,
      desc: book.intro,
      image: getLargeCoverImage(cover),
    }),
    ...(!row.translator && { translator: textOf(book.translator) }),
    ...(!row.publisher && { publisher: textOf(book.publisher) }),
    ...(!row.pubdate &&
      !extra.pubdateEdited && { pubdate: normalizeWereadPublishTime(book.publishTime) }),
    ...(differ(timeInfo, before) && roundColumns(timeInfo)),
    ...(row.thumb === -1 && rating !== undefined && { thumb: rating }),
    extra: {
      ...extra,
      ...(differ(genre, genres) && { genre }),
      ...(!extra.isbn && textOf(book.isbn) && { isbn: textOf(book.isbn) }),
      weread: { ...(deepLink && { deepLink }), ...makeWatermark(candidate, book, progress) },
    },
  }
}

const bookWork = (candidate: Candidate): WereadWork => {
  const work: WereadWork = {
    did: candidate.bookId,
    name: `weread-book:${candidate.bookId}`,
    type: COMMON.BOOK,
    hasNews: (row) => bookHasNews(row, candidate),
    read: async () => {
      const answers = await readBook(candidate)
      const { notes, progress } = answers
      const merged = (row: Item) => mergedBook(row, candidate, answers)
      return { work, notes, finished: finishedAt(progress), merged }
    },
  }
  return work
}

function albumWork(album: Fields): WereadWork {
  const [info, more] = [fieldsOf(album.albumInfo), fieldsOf(album.albumInfoExtra)]
  const albumId = textOf(info.albumId)
  const readUpdateTime = finite(more.lectureReadUpdateTime)
  const watermark: Watermark = { readUpdateTime, reviewCount: 0, noteCount: 0 }
  const merged = (row: Item): ItemChange => {
    const extra = extraOf(row)
    const stime = isoText(millisOf(readUpdateTime))
    const [round, ...earlier] = roundsOf(row)
    return {
      ...described(row, {
        title: info.name,
        author: info.authorName,
        desc: info.intro,
        image: textOf(info.cover),
      }),
      ...(!row.stime &&
        stime &&
        roundColumns([{ ...round, stime, etime: round?.etime ?? null }, ...earlier])),
      extra: {
        ...extra,
        episodes: extra.episodes ?? (Number(info.trackCount) || undefined),
        weread: watermark,
      },
    }
  }
  const work: WereadWork = {
    did: `album:${albumId}`,
    name: `weread-album:${albumId}`,
    type: COMMON.SOUND,
    hasNews: (row) => watermarkChanged(extraOf(row).weread, watermark),
    read: async () => ({ work, merged }),
  }
  return work
}

/** Everything on the shelf, and the books that have left it with notes in them; each once. */
export function worksOf(shelf: Fields, notebooks: readonly Fields[]): WereadWork[] {
  const books = new Map<string, Candidate>()
  for (const book of entriesOf(shelf.books)) {
    const bookId = textOf(book.bookId)
    if (!books.has(bookId)) books.set(bookId, { bookId, book })
  }
  for (const notebook of notebooks) {
    const bookId = textOf(notebook.bookId)
    const book = books.get(bookId)?.book ?? fieldsOf(notebook.book)
    books.set(bookId, { bookId, book, notebook })
  }
  books.delete('')
  const albums = new Map(
    entriesOf(shelf.albums)
      .map(albumWork)
      .map((album) => [album.did, album]),
  )
  albums.delete('album:')
  return [...[...books.values()].map(bookWork), ...albums.values()]
}
