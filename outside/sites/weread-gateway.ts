/*
 * Answers a member's reading programs through a single path, where api_name in the body chooses
 * the reply. Requests pass the key check and the skill_version check before answerFor builds
 * anything. It takes the readings for the day of the request, answers the shelf and the notebooks
 * from all of them, and finds one book by its id for the rest. Times go out in whole seconds, and
 * failures are told by errcode in the body.
 */
import { WEREAD_GATEWAY } from '@/constants/sites'
import { coverName } from '../cover.js'
import { momentOf } from '../member/history.js'
import { type Highlight, type Reading, readings, type Thought } from '../member/reading.js'
import { isbnOf, ofKind, shelf } from '../shelf.js'
import { json, jsonBody, type Site } from '../site.js'
import type { Work } from '../works/work.js'
import { wereadId } from './weread.js'

/** Opens the member's books. */
export const WEREAD_KEY = 'wrk-nomra-5f2c8e1b7a94'

const seconds = (time: number): number => Math.floor(time / 1000)

const smallCover = (work: Work): string =>
  `https://cdn.weread.qq.com/weread/cover/${work.id % 90}/${wereadId(work)}/s_${coverName(work)}.jpg`

const bookOf = ({ work, time }: Reading) => ({
  bookId: wereadId(work),
  title: work.title,
  author: work.by.join(' '),
  cover: smallCover(work),
  category: work.genre.join('-'),
  deepLink: `weread://reading?bId=${wereadId(work)}`,
  readUpdateTime: seconds(time),
})

/** Some books have left the shelf, and only the notes in them are still there. */
const isOnShelf = ({ work }: Reading): boolean => work.id % 13 !== 0

/**
 * The work with id 464 takes the current day, and the others a fixed one counted back from 461: id
 * 460 gives 60 and id 459 gives 150.
 */
const albumOf = (work: Work, day: number) => ({
  albumInfo: {
    albumId: wereadId(work),
    name: work.title,
    authorName: work.by.join(' '),
    intro: work.synopsis,
    cover: smallCover(work),
    trackCount: work.episodes,
  },
  // One of them is on every evening.
  albumInfoExtra: {
    lectureReadUpdateTime: seconds(momentOf(work.id === 464 ? day : (461 - work.id) * 90 - 30)),
  },
})

/**
 * The archive lists draw on all readings, not just those that pass isOnShelf, so they can name
 * books that are absent from books. Works without a page count are taken as 0 and kept out of the
 * first list.
 */
function shelfOf(all: Reading[], day: number) {
  const idsOf = (fits: (work: Work) => boolean) =>
    all.filter(({ work }) => fits(work)).map(({ work }) => wereadId(work))
  return {
    books: all.filter(isOnShelf).map(bookOf),
    albums: shelf.filter(ofKind('audiobook')).map((work) => albumOf(work, day)),
    archive: [
      { name: '床头 & 地铁', bookIds: idsOf(({ pages = 0 }) => pages > 0 && pages < 250) },
      { name: '一期一期的《窗台》', bookIds: ['99999999', ...idsOf(({ id }) => id > 700)] },
      { name: '外国 > 远方', bookIds: idsOf(({ language }) => language !== 'zh').reverse() },
    ],
  }
}

const PAGE = 50

/**
 * Needs at least one highlight or thought, as the maximum of nothing is -Infinity; notebooks
 * filters out the empty readings first.
 */
const lastNote = ({ highlights, thoughts }: Reading): number =>
  seconds(Math.max(...[...highlights, ...thoughts].map(({ time }) => time)))

/**
 * Paging goes by time: the caller sends the sort of the last book it got as lastSort and receives
 * the older ones. With sorts 300, 200 and 100 and a count of 2, the first call gives 300 and 200,
 * and lastSort 200 then gives 100.
 */
function notebooks(all: Reading[], { count, lastSort }: Record<string, unknown>) {
  const rest = all
    .filter(({ highlights, thoughts }) => highlights.length + thoughts.length > 0)
    .map((reading) => ({
      bookId: wereadId(reading.work),
      book: bookOf(reading),
      sort: lastNote(reading),
      reviewCount: reading.thoughts.length,
      noteCount: reading.highlights.length,
    }))
    .sort((a, b) => b.sort - a.sort)
    .filter(({ sort }) => lastSort === undefined || sort < Number(lastSort))
  const size = Number(count ?? PAGE)
  // What is left after lastSort is compared with the page size, so hasMore is false when the page
  // takes exactly the rest.
  return { books: rest.slice(0, size), hasMore: rest.length > size }
}

function infoOf(reading: Reading) {
  const { work } = reading
  // Short dates are filled up with 01: 2019 gives 2019-01-01 and 2019-05 gives 2019-05-01, while a
  // full date loses the padding again.
  const date = [...work.date.split('-'), '01', '01'].slice(0, 3).join('-')
  // A work bound to one site gets an empty isbn.
  return {
    ...bookOf(reading),
    translator: work.translators?.join(' ') ?? '',
    publisher: work.publisher ?? '',
    publishTime: `${date} 00:00:00`,
    intro: work.synopsis,
    isbn: work.only ? '' : isbnOf(work),
  }
}

/**
 * A book not yet begun has an update time of 0, and the finish time is there only at exactly 100.
 */
const progressOf = ({ progress, time }: Reading) => ({
  progress,
  updateTime: progress ? seconds(time) : 0,
  ...(progress === 100 && { finishTime: seconds(time) }),
})

/**
 * Derived from the highlight's number, so that bookmarks and thoughts give the same range for the
 * same highlight: number 3 is 2700-2724.
 */
const rangeOf = ({ number }: Highlight): string => `${number * 900}-${number * 900 + 24}`

const chapterName = (chapter: number): string => `第 ${chapter} 章`

const highlightOf = (bookId: string, highlight: Highlight) => ({
  bookmarkId: `${bookId}_${highlight.chapter}_${rangeOf(highlight)}`,
  bookId,
  range: rangeOf(highlight),
  chapterUid: highlight.chapter,
  markText: highlight.text,
  createTime: seconds(highlight.time),
})

/**
 * Stars are scaled by 20, so 4 gives 80, and no stars gives -1. Chapter and highlight fields are
 * left out altogether when the thought has none.
 */
function reviewOf(bookId: string, { number, time, text, chapter, highlight, stars }: Thought) {
  return {
    reviewId: `${bookId}_r${number}`,
    bookId,
    content: text,
    createTime: seconds(time),
    star: stars ? stars * 20 : -1,
    ...(chapter && { chapterUid: chapter, chapterName: chapterName(chapter) }),
    ...(highlight && { abstract: highlight.text, range: rangeOf(highlight) }),
  }
}

/**
 * Here synckey is an offset into the thoughts, taken from last to first. With 120 thoughts and the
 * default size the calls return 50, 100 and 120, and hasMore turns false at the last.
 */
function reviews({ work, thoughts }: Reading, { count, synckey }: Record<string, unknown>) {
  const start = Number(synckey ?? 0)
  // A reversed copy is made, so the reading's own order is left as it was.
  const page = thoughts.toReversed().slice(start, start + Number(count ?? PAGE))
  const end = start + page.length
  return {
    reviews: page.map((thought) => ({ review: reviewOf(wereadId(work), thought) })),
    hasMore: end < thoughts.length,
    synckey: end,
  }
}

function answerFor(name: unknown, body: Record<string, unknown>, day: number): object | undefined {
  const all = readings(day)
  if (name === '/shelf/sync') return shelfOf(all, day)
  if (name === '/user/notebooks') return notebooks(all, body)

  // The review list spells its key bookid, the other calls bookId. A missing id becomes the text
  // "undefined" and is looked up like any other.
  const id = String(name === '/review/list/mine' ? body.bookid : body.bookId)
  const reading = all.find(({ work }) => wereadId(work) === id)
  if (!reading) return undefined
  const { highlights } = reading
  // A name without a case gives undefined, which the caller turns into the same refusal as an
  // unknown book.
  switch (name) {
    case '/book/info':
      return infoOf(reading)
    case '/book/getprogress':
      return { bookId: id, book: progressOf(reading) }
    case '/book/bookmarklist':
      // Chapters follow the highlights one for one, so a chapter with two highlights is listed
      // twice.
      return {
        updated: highlights.map((highlight) => highlightOf(id, highlight)),
        chapters: highlights.map(({ chapter }) => ({
          chapterUid: chapter,
          title: chapterName(chapter),
        })),
      }
    case '/review/list/mine':
      return reviews(reading, body)
  }
}

const refusal = (errcode: number, errmsg: string) => json({ errcode, errmsg })

/** Where WeRead answers the programs of its members. */
export const wereadGateway: Site = {
  name: 'weread-gateway',
  bases: [WEREAD_GATEWAY],
  answer(request) {
    if (request.path !== '/api/agent/gateway' || request.method !== 'POST') return undefined
    if (request.headers.authorization !== `Bearer ${WEREAD_KEY}`) {
      return refusal(-2013, 'API Key 无效，请重新获取')
    }
    // The parameters lie flat beside api_name and skill_version, so what remains after taking
    // those two out is passed on as the call's own.
    const { api_name, skill_version, ...params } = jsonBody(request)
    if (!skill_version) return refusal(-2031, '请先更新 Skill')
    const answer = answerFor(api_name, params, request.day)
    return answer ? json({ errcode: 0, ...answer }) : refusal(-2003, '参数格式错误')
  },
}
