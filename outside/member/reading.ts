/*
 * Works out what a member has read: the progress of each book, when it was last open, and the
 * highlights and thoughts in it. `readings` groups the marks by book, makes one reading of each
 * group, adds the issues as finished books and sorts them all. Numbers, texts and progress follow
 * from the work's number, its marks and the day, without chance, so that the same input gives the
 * same readings.
 */
import { issues } from '../works/issues.js'
import type { Work } from '../works/work.js'
import { DAY, type Mark, marksUntil, momentOf } from './history.js'
import { CHAPTERS, PASSAGES, THOUGHTS } from './notes.js'

const JOINED = Date.parse('2016-01-01')
const HOUR = 60 * 60_000

/** The longest book is read a few chapters a day, with a thought on each. */
const LONGEST = { id: 105, chapters: 120, read: 62, daily: 6 }

export interface Highlight {
  number: number
  time: number
  chapter: number
  text: string
}

export interface Thought {
  number: number
  time: number
  text: string
  /** Of the whole book without it. */
  chapter?: number
  /** What it is about. */
  highlight?: Highlight
  /**
   * Only thoughts that come from a mark have them.
   */
  stars?: number
}

export interface Reading {
  work: Work
  /** In percent. */
  progress: number
  /** When the book was last open. */
  time: number
  highlights: Highlight[]
  thoughts: Thought[]
}

/**
 * Work 5 gets 1 + 5 % 4 = 2 highlights, two days and one day before `time`, in chapters 1 and 3.
 */
function highlightsIn({ id }: Work, time: number): Highlight[] {
  // Some books leave one speechless.
  const count = id % 12 === 0 ? 0 : 1 + (id % 4)
  return Array.from({ length: count }, (_, i) => ({
    number: i + 1,
    time: time - (count - i) * DAY,
    chapter: i * 2 + 1,
    text: PASSAGES[(id * 3 + i) % PASSAGES.length] ?? '',
  }))
}

/**
 * The numbers go by role, so they stay the same when others are missing: 1 is about the first
 * highlight, which only works with odd numbers get, 2 is the comment of a mark, and 3 that of a
 * mark with `again`.
 */
function thoughtsOn(work: Work, marks: Mark[], highlights: Highlight[]): Thought[] {
  const highlight = work.id % 2 ? highlights[0] : undefined
  return [
    ...(highlight
      ? [
          {
            number: 1,
            time: highlight.time + 60_000,
            text: THOUGHTS[work.id % THOUGHTS.length] ?? '',
            chapter: highlight.chapter,
            highlight,
          },
        ]
      : []),
    ...marks
      .filter(({ comment }) => comment)
      .map(({ time, comment, stars, again }) => ({
        number: again ? 3 : 2,
        time: time + HOUR,
        text: comment,
        stars,
      })),
  ]
}

/**
 * On day 0 there are 62 thoughts and the progress is 51; day 1 adds six, a minute apart. Day 10
 * would make 122, so the count stops at 120 chapters and the progress at 100.
 */
function longest(work: Work, day: number): Reading {
  const { chapters, read, daily } = LONGEST
  const count = Math.min(chapters, read + day * daily)
  const thoughts = Array.from({ length: count }, (_, i) => ({
    number: i + 1,
    // The first ones one a day, those of today and the days before a few.
    time: i < read ? momentOf(i - read) : momentOf(Math.floor((i - read) / daily) + 1) + i * 60_000,
    text: `第 ${i + 1} 回。${CHAPTERS[i % CHAPTERS.length]}`,
    chapter: i + 1,
  }))
  const time = thoughts.at(-1)?.time ?? 0
  const progress = Math.floor((count / chapters) * 100)
  return { work, progress, time, highlights: [], thoughts }
}

function readingOf(work: Work, marks: Mark[], day: number): Reading {
  if (work.id === LONGEST.id) return longest(work, day)
  const done = marks.filter(({ status }) => status === 'done')
  const time = Math.max(...marks.map(({ time }) => time))
  // A book with no status but `mark` has not been opened: it stays at 0 and has no highlights. One
  // that is open but not done gets 20 to 79 percent, as work 101 gets 20 + 41 = 61.
  const isOpen = marks.some(({ status }) => status !== 'mark')
  const highlights = isOpen ? highlightsIn(work, time) : []
  return {
    work,
    progress: done.length > 0 ? 100 : isOpen ? 20 + (work.id % 60) : 0,
    time,
    highlights,
    thoughts: thoughtsOn(work, done, highlights),
  }
}

/**
 * Issues have no marks, so the time is counted from their date, and the only thought there can be
 * is the one on a highlight.
 */
function issue(work: Work): Reading {
  const time = Date.parse(work.date) + 20 * DAY + 13 * HOUR
  const highlights = highlightsIn(work, time)
  return { work, progress: 100, time, highlights, thoughts: thoughtsOn(work, [], highlights) }
}

/** The books that the member has at WeRead, the latest first. */
export function readings(day: number): Reading[] {
  const books = new Map<Work, Mark[]>()
  for (const mark of marksUntil(day)) {
    // Marks are dropped one by one, so a book keeps those made after joining. A book with none
    // left gets no group, which `readingOf` relies on: the maximum of no times would be -Infinity.
    if (mark.work.kind !== 'book' || mark.time < JOINED) continue
    books.set(mark.work, [...(books.get(mark.work) ?? []), mark])
  }
  return [
    ...[...books].map(([work, marks]) => readingOf(work, marks, day)),
    ...issues.map(issue),
  ].sort((a, b) => b.time - a.time)
}
