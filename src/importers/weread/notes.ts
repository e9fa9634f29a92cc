import { nameId } from '@/utils/id'
import type { Fields } from '@/utils/json'
import { escapeHtml, textOf } from '@/utils/text'
import { linesOf } from '../note-text'
import { millisOf } from './values'

/** Never changes: the ids of all that was imported depend on it. */
const NAMESPACE = '5d0f7c3e-62b9-4a18-8f45-d1c97e30ab64'

/** Two accounts on one device may import the same book, so the owner belongs to the name. */
export const wereadId = (name: string, owner = ''): string =>
  nameId(NAMESPACE, owner ? `${owner}/${name}` : name)

export interface WereadPreparedFeed {
  id: string
  content: string
  contentJSON: string
  /** Milliseconds. */
  feedTime: number
  /** The note that the passage had of its own before the user wrote this thought on it. */
  absorbs?: WereadPreparedFeed
}

/** The notes of one book as WeRead has them. */
export interface WereadNotes {
  bookId: string
  highlights: readonly Fields[]
  reviews: readonly Fields[]
  chapters: readonly Fields[]
}

const trimmed = (value: unknown): string => textOf(value).trim()

function highlightId(bookId: string, highlight: Fields, owner?: string): string {
  const { bookmarkId, chapterUid, range } = highlight
  const name = textOf(bookmarkId) || `${bookId}:${textOf(chapterUid)}:${textOf(range)}`
  return wereadId(`weread-bookmark:${name}`, owner)
}

/** Those without an id are told apart by their time and place, whatever comes before them later. */
function reviewIds({ bookId, reviews }: WereadNotes, owner?: string): string[] {
  const seen = new Map<string, number>()
  return reviews.map(({ reviewId, createTime, range }) => {
    const own = textOf(reviewId)
    if (own) return wereadId(`weread-review:${own}`, owner)
    const name = `${bookId}:${textOf(createTime) || 0}:${textOf(range)}`
    const count = seen.get(name) ?? 0
    seen.set(name, count + 1)
    return wereadId(`weread-review:${name}:${count}`, owner)
  })
}

const paragraph = (line: string): string => `<p>${escapeHtml(line)}</p>`

function noteOf(
  id: string,
  createTime: unknown,
  parts: Record<'text' | 'quote' | 'chapter', string>,
): WereadPreparedFeed {
  const { text, quote } = parts
  const chapter = parts.chapter && `章节：${parts.chapter}`
  return {
    id,
    content: [text, quote, chapter].filter(Boolean).join('\n'),
    contentJSON: [
      ...linesOf(text).map(paragraph),
      quote && `<blockquote>${escapeHtml(quote)}</blockquote>`,
      chapter && paragraph(chapter),
    ].join(''),
    feedTime: millisOf(createTime) || Date.now(),
  }
}

/** First the user's thoughts with the passages that they are about, then the other highlights. */
export function buildPreparedFeeds(
  notes: WereadNotes,
  { skipHighlights = false, owner = '' } = {},
): WereadPreparedFeed[] {
  const titles = new Map(
    notes.chapters.map(({ chapterUid, title }) => [textOf(chapterUid), trimmed(title)]),
  )
  const chapterOf = ({ chapterUid }: Fields): string => titles.get(textOf(chapterUid)) ?? ''
  const ofHighlight = (highlight: Fields): WereadPreparedFeed =>
    noteOf(highlightId(notes.bookId, highlight, owner), highlight.createTime, {
      text: '',
      quote: trimmed(highlight.markText),
      chapter: chapterOf(highlight),
    })

  const byRange = new Map<string, Fields[]>()
  for (const highlight of notes.highlights) {
    const range = textOf(highlight.range)
    const same = byRange.get(range)
    if (same) same.push(highlight)
    else byRange.set(range, [highlight])
  }
  const claimed = new Set<Fields>()
  const claim = ({ range, chapterUid }: Fields): Fields | undefined => {
    const fits = (one: Fields) =>
      !claimed.has(one) && (!chapterUid || textOf(one.chapterUid) === textOf(chapterUid))
    const found = textOf(range) ? byRange.get(textOf(range))?.find(fits) : undefined
    if (found) claimed.add(found)
    return found
  }

  const ids = reviewIds(notes, owner)
  const thoughts = notes.reviews.flatMap((review, i) => {
    const text = trimmed(review.content)
    const abstract = trimmed(review.abstract)
    if (!text && (skipHighlights || !abstract)) return []
    const highlight = claim(review)
    const quote = abstract || trimmed(highlight?.markText)
    const chapter = trimmed(review.chapterName) || chapterOf(review)
    const note = noteOf(ids[i] ?? '', review.createTime, { text, quote, chapter })
    return highlight ? { ...note, absorbs: ofHighlight(highlight) } : note
  })
  const others = skipHighlights
    ? []
    : notes.highlights.filter((one) => !claimed.has(one) && trimmed(one.markText))
  return [...thoughts, ...others.map(ofHighlight)]
}

/** The ids of all notes that imports may have made of them, whatever was skipped or claimed at the time. */
export const collectWereadFeedIds = (notes: WereadNotes, owner?: string): string[] => [
  ...reviewIds(notes, owner),
  ...notes.highlights.map((highlight) => highlightId(notes.bookId, highlight, owner)),
]

/** The rating code of the first review that is about the whole book. */
export function findWholeBookRating(reviews: readonly Fields[]): number | undefined {
  const stars = reviews
    .filter((one) => !one.abstract && !one.range && !one.chapterUid && !one.chapterName)
    .map(({ star }) => Number(star))
    .find((star) => star > 0)
  if (!stars || stars > 100) return undefined
  return stars <= 5 ? stars * 10 : stars / 2
}
