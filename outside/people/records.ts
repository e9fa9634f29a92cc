/*
 * Makes up a believable history for one person: which works they keep, when they began and ended
 * each, how often and how they rated it. Works with a note come first and take their times from
 * that note, so record and note agree; the rest are drawn by Dice. Each work then ends up
 * finished, in progress or not begun, which etime and stime express, with 0 for "none".
 */
import type { TimeInfoRound } from '@/types/record'
import type { SyncRow } from '@/types/sync'
import { aired } from '../airing.js'
import { episodesOf } from '../shelf.js'
import type { Kind, Work } from '../works/work.js'
import { catalogued, works } from './catalogued.js'
import { Dice } from './dice.js'
import type { Person } from './persons.js'
import { awake, DAY } from './times.js'

/** Days that a work takes at least and at most. */
const LENGTHS: Partial<Record<Kind, [number, number]>> = {
  book: [3, 35],
  series: [4, 40],
  podcast: [10, 200],
  drama: [3, 30],
  audiobook: [20, 90],
  course: [15, 80],
  game: [8, 70],
}

const iso = (time: number): string => new Date(time).toISOString()

/** How far somebody is who has begun. */
function progress(work: Work, stime: number, now: number, dice: Dice): TimeInfoRound {
  const isBook = work.kind === 'book'
  const total = isBook ? (work.pages ?? 0) : (work.seasons?.at(-1)?.episodes ?? episodesOf(work))
  if (total < 2) return { stime: iso(stime), etime: null }
  const out = work.seasons ? aired(work).count : total
  const reached = Math.max(1, Math.floor(out * (0.15 + 0.7 * dice.roll())))
  // Never more steps than units reached, so each step moves forward and the last one equals
  // reached: 10 in 4 steps gives 3, 5, 8 and 10.
  const steps = Math.min(reached, 3 + dice.below(4))
  const stepInfo = Array.from({ length: steps }, (_, i) => ({
    step: Math.ceil((reached * (i + 1)) / steps),
    time: iso(stime + ((now - stime) * (i + 0.8)) / steps),
  }))
  return { stime: iso(stime), etime: null, total, unit: isBook ? '页' : '集', stepInfo }
}

/** Good works are good to most. */
const rating = ({ id }: Work, dice: Dice): number =>
  Math.min(50, Math.max(10, 5 * Math.round((34 + (id % 13) + (dice.roll() - 0.5) * 22) / 5)))

/** What a note tells of its author's record. */
interface Noted {
  time: number
  /** Without one the author is still at it. */
  stars?: number
  times?: number
}

/** What a person has read, watched or heard, the works of their notes among it; by the works' numbers. */
export function recordsOf(
  person: Person,
  noted: ReadonlyMap<number, Noted>,
  now: number,
  newId: () => string,
): Map<number, SyncRow> {
  const dice = new Dice(person.name)
  const all = [...works.values()]
  const others = all.filter(({ id, kind }) => !noted.has(id) && person.kinds.includes(kind))
  // Noted works are kept even when they outnumber "keeps"; chance only fills the places left.
  const chosen = [
    ...all.filter(({ id }) => noted.has(id)),
    ...dice.some(others, Math.max(0, person.keeps - noted.size)),
  ]
  const joined = now - person.years * 365 * DAY

  const recordOf = (work: Work): SyncRow => {
    const { originList: _, author, mediaType, ...described } = catalogued(work.id)
    const note = noted.get(work.id)
    const released = Date.parse(work.date)
    const [least, most] = LENGTHS[work.kind] ?? [0, 0]
    const length = (least + dice.roll() * (most - least)) * DAY
    const first = Math.max(joined, released)
    const fate = dice.roll()

    let stime = 0
    let etime = 0
    if (note) {
      // Notes are written soon after the end.
      if (note.stars) etime = note.time - (10 + dice.below(90)) * 60_000
      const end = etime || note.time
      // Starts no earlier than the release, yet never after the end, even if the release date lies
      // later than the note.
      stime = Math.min(Math.max(end - length, released), end)
    } else if (fate < 0.79 && first + length < now && aired(work).complete) {
      // More of it lies in the last year than in the first.
      etime = awake(now - (now - first - length) * dice.roll() ** 1.7)
      // The power pulls ends towards now: a roll of 0.5 goes back only about 31 percent of the
      // possible span.
      stime = etime - length
    } else if (fate < 0.89 && first < now && work.kind in LENGTHS) {
      stime = Math.max(first, now - (2 + dice.below(30)) * DAY)
    }

    const timeInfo: TimeInfoRound[] = []
    if (etime) timeInfo.push({ stime: iso(stime), etime: iso(etime) })
    else if (stime) timeInfo.push(progress(work, stime, now, dice))
    const times = note?.times ?? (!note && dice.roll() < 0.16 ? 2 : 1)
    // Adds earlier rounds, newest first, for finished works only. Each ends at least 300 days
    // before the next begins, give or take what awake shifts, and the loop stops early at a round
    // that would start before the release.
    for (let before = stime; etime && timeInfo.length < times; before -= length) {
      before = awake(before - (300 + dice.below(400)) * DAY)
      if (before - length < released) break
      timeInfo.push({ stime: iso(before - length), etime: iso(before) })
    }
    const created = stime || now - dice.below(90) * DAY - dice.below(DAY)
    // Only a work begun, unfinished and without a note can be dropped, so no note's author appears
    // to have given up.
    const isDropped = !note && stime > 0 && !etime && dice.roll() < 0.2
    return {
      id: newId(),
      ...described,
      author: JSON.stringify(author),
      tickets: JSON.stringify({ mediaType }),
      status: isDropped ? -1 : 0,
      thumb: note?.stars ?? (etime && dice.roll() < 0.9 ? rating(work, dice) : -1),
      stime: Math.floor(stime),
      etime: Math.floor(etime),
      time_info: JSON.stringify(timeInfo),
      created_at: Math.floor(created),
      updated_at: Math.floor(etime || created),
    }
  }
  return new Map(chosen.map((work) => [work.id, recordOf(work)]))
}
