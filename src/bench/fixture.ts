/*
 * Makes the records that the measurements run on. Everything about a work follows from its number
 * n: id, type, rounds, labels and dates, so the same call gives the same rows and other code can
 * work out an id from a number. works and notes spread their dates from 2012 onwards, and
 * newRecord writes both. decade takes the same works but moves them into the ten years before now,
 * which makes its dates depend on the clock.
 */
import { COMMON } from '@/constants/common'
import type { Database } from '@/db/database'
import type { NewRow } from '@/db/writer'
import type { TimeInfoRound } from '@/types/record'

const TYPES = [COMMON.BOOK, COMMON.MOVIE, COMMON.SOUND, COMMON.SHOW, COMMON.ENTERTAINMENT]

export const OWNER = 'bench'
export const WORKS = 10_000
export const NOTES = 2000
const DAY_MS = 86_400_000
const START = Date.UTC(2012, 0, 1)

/**
 * Pads to 24 characters in all: hex(255, 'a') is "a", 21 zeros and "ff". The prefix keeps the ids
 * of works, labels and notes apart.
 */
const hex = (seed: number, prefix: string): string =>
  prefix + seed.toString(16).padStart(24 - prefix.length, '0')

export const workId = (n: number): string => hex(n, 'a')

const iso = (time: number): string => new Date(time).toISOString()

/** One work in six is to do, one is under way; the others are finished, some of them twice. */
function roundsOf(n: number, began: number): TimeInfoRound[] {
  if (n % 6 === 0) return []
  // From none to three steps, a day apart. Work 7 has three, at 40, 80 and 120, and as 7 % 6 is 1
  // it is still under way.
  const steps = Array.from({ length: n % 4 }, (_, i) => ({
    step: (i + 1) * 40,
    time: iso(began + i * DAY_MS),
  }))
  const current: TimeInfoRound = {
    stime: iso(began),
    etime: n % 6 === 1 ? null : iso(began + 9 * DAY_MS),
    total: 320,
    unit: '页',
    infinity: false,
    stepInfo: steps,
  }
  const earlier = { stime: iso(began - 400 * DAY_MS), etime: iso(began - 380 * DAY_MS) }
  // The current round comes first, and works() relies on that when it reads rounds[0].
  return n % 10 === 2 ? [current, earlier] : [current]
}

/** Works as a long record holds them, about 1 KB each. */
export function works(count: number): NewRow<'user_items'>[] {
  return Array.from({ length: count }, (_, n) => {
    // Spreads the beginnings evenly over 5000 days, whatever the count, and varies the hour. Work
    // 5000 of 10,000 begins 2500 days and 8 hours after the start.
    const began = START + Math.floor((n * 5000) / count) * DAY_MS + (n % 24) * 3_600_000
    // The first round also decides the columns stime and etime below: both are 0 without a round,
    // and etime is 0 while the round is open.
    const rounds = roundsOf(n, began)
    return {
      id: workId(n),
      owner: OWNER,
      did: String(1_000_000 + n),
      origin: 'douban',
      type: TYPES[n % TYPES.length],
      status: n % 50 === 3 ? 1 : 0,
      title: `漫长的季节 第 ${n} 部`,
      subtitle: 'The Long Season',
      author: ['辛爽', '于小千', '潘依然'],
      publisher: '腾讯视频',
      translator: '',
      pubdate: '2023-04-22',
      desc: '小城桦林,出租车司机王响偶然发现一辆套牌车,由此牵出十八年前的一桩旧案。'.repeat(5),
      image: `https://img2.doubanio.com/view/photo/s_ratio_poster/public/p${2_890_000_000 + n}.jpg`,
      extra: { episodes: 12, duration: 60, genre: ['剧情', '悬疑'], isbn: '9787020002207' },
      stime: rounds[0]?.stime ? began : 0,
      etime: rounds[0]?.etime ? began + 9 * DAY_MS : 0,
      time_info: rounds,
      thumb: n % 3 ? 40 : -1,
      channel: 'qq',
      label_info: n % 4 ? [] : [{ id: hex(n % 20, 'b'), label: '', content: `标签${n % 20}` }],
      created_at: began,
    }
  })
}

export function notes(count: number): NewRow<'feeds'>[] {
  const text = '看到最后一集,忽然明白往前看别回头是什么意思。'.repeat(6)
  // Note n belongs to work 3n, so a work has one note at most. 2000 notes reach up to work 5997,
  // which the record must therefore contain.
  return Array.from({ length: count }, (_, n) => ({
    id: hex(n, 'c'),
    owner: OWNER,
    user_item_id: workId(n * 3),
    content: text,
    content_json: `<p>${text}</p>`,
    feed_time: START + n * DAY_MS,
  }))
}

/** Makes a whole record; the answer writes it. */
export function newRecord(owner = OWNER): (database: Database) => Promise<void> {
  // The rows are made when newRecord is called, so the function it returns has only the writing
  // left to do.
  const items = works(WORKS).map((work) => ({ ...work, owner }))
  const feeds = notes(NOTES).map((note) => ({ ...note, owner }))
  return (database) =>
    database.write(async (writer) => {
      await writer.insert('user_items', items)
      await writer.insert('feeds', feeds)
    })
}

const DECADE_DAYS = 3650
const STEPS = 5

/** The same works over the last ten years, each with five steps on its way. */
export function decade(count: number): NewRow<'user_items'>[] {
  const start = Date.now() - DECADE_DAYS * DAY_MS
  return works(count).map((work, n) => {
    const began = start + Math.floor((n * DECADE_DAYS) / count) * DAY_MS
    // Nothing may end in the future. The last of 10,000 works begins a day ago, so its end, and
    // with it the later steps, are cut off at the present.
    const ended = Math.min(began + STEPS * DAY_MS, Date.now())
    const stepInfo = Array.from({ length: STEPS }, (_, i) => ({
      step: (i + 1) * 2,
      time: iso(Math.min(began + i * DAY_MS, ended)),
    }))
    const round = { stime: iso(began), etime: iso(ended), total: 2 * STEPS, stepInfo }
    // Replaces the dates and rounds of works(), so here every work is finished, even those that
    // had no round there.
    return { ...work, created_at: began, stime: began, etime: ended, time_info: [round] }
  })
}
