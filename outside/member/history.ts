import { shelf } from '../shelf.js'
import type { Work } from '../works/work.js'
import { COMMENTS } from './comments.js'

export const DAY = 24 * 60 * 60_000

/**
 * One person with an account at Douban, Letterboxd and WeRead, and a life of reading and watching that
 * all three tell of. It ends on a fixed evening, so that whoever imports it again finds the same days;
 * it goes on when the stand-in is asked to let a day pass.
 */
const LAST_EVENING = Date.parse('2025-11-30T12:00:00Z')

/** The evening so many days after the last one. */
export const momentOf = (day: number): number => LAST_EVENING + day * DAY

/** The works finished in each year, in that order; those of earlier years are read or seen again. */
const FINISHED: [number, number[]][] = [
  [2012, [126, 421, 205, 304, 208, 817, 423, 114]],
  [2013, [201, 206, 108, 809, 428, 113, 203, 318, 132]],
  [2014, [104, 211, 301, 119, 818, 212, 607, 422, 209, 207]],
  [2015, [101, 102, 103, 210, 601, 821, 134, 425, 307, 133, 308]],
  [2016, [106, 313, 232, 435, 812, 131, 604, 214, 206, 218]],
  [2017, [234, 120, 213, 603, 801, 122, 426, 204, 814, 431, 117]],
  [2018, [110, 127, 605, 813, 429, 219, 223, 124, 207, 811]],
  [2019, [233, 221, 107, 302, 123, 608, 433, 215, 224, 602, 330, 621]],
  [2020, [309, 312, 106, 803, 138, 202, 427, 109, 616, 203, 140, 816]],
  [2021, [111, 104, 129, 820, 609, 135, 216, 615, 314, 228, 139]],
  [2022, [141, 151, 804, 226, 424, 101, 230, 824, 142, 115]],
  [2023, [146, 143, 311, 305, 306, 315, 316, 802, 222, 227, 622, 119, 434, 303]],
  [2024, [310, 145, 623, 148, 117, 611, 228, 152, 120, 807, 617, 144, 231, 806]],
  [2025, [147, 134, 225, 322, 321, 610, 317, 149, 808, 624, 150, 126, 227, 822, 323, 110, 320]],
]

const READING = [105, 125, 319, 436, 819]
const WISHED = [
  220, 130, 823, 112, 606, 217, 430, 815, 121, 612, 229, 136, 805, 614, 137, 613, 118, 810,
]

/** In which order the member gets to them as the days pass. */
const EVENINGS = [220, 229, 217]
const SPARE_TIME = [125, 436, 319, 130, 823, 112, 430, 815, 121, 136, 805, 105, 137, 118, 810]
/** What comes to mind on the way. */
const NEW_WISHES = [128, 432, 116]

type Status = 'mark' | 'doing' | 'done'

export interface Mark {
  work: Work
  status: Status
  time: number
  /** For the second time. */
  again: boolean
  /** Of five; 0 without a rating. */
  stars: number
  comment: string
}

const UNRATED = 7

function mark(id: number, status: Status, time: number, again = false): Mark {
  const work = shelf.find((work) => work.id === id)
  if (!work) throw new Error(`the shelf has no work ${id}`)
  const isRated = status === 'done' && id % UNRATED > 0
  return {
    work,
    status,
    // Some time in the evening, no two works at the same minute.
    time: time + ((id * 37) % 170) * 60_000,
    again,
    stars: isRated ? 3 + ((id * 5) % 7 > 1 ? 1 : 0) + (COMMENTS[id] ? 1 : 0) : 0,
    comment: (status === 'done' && COMMENTS[id]?.[again ? 1 : 0]) || '',
  }
}

function finished(): Mark[] {
  const known = new Set<number>()
  return FINISHED.flatMap(([year, ids]) => {
    const first = Date.UTC(year, 0, 1, 12)
    const days = Math.min(365, (LAST_EVENING - first) / DAY)
    return ids.map((id, i) => {
      const again = known.has(id)
      known.add(id)
      return mark(id, 'done', first + Math.floor(((i + 0.5) / ids.length) * days) * DAY, again)
    })
  })
}

const past = [
  ...finished(),
  ...READING.map((id, i) => mark(id, 'doing', LAST_EVENING - (i * 3 + 1) * DAY)),
  ...WISHED.map((id, i) => mark(id, 'mark', LAST_EVENING - (i * 40 + 2) * DAY)),
]

const films = past.filter(({ work, status }) => status === 'done' && work.kind === 'film')

/** After the films that were still to be seen come the old ones again, one each evening. */
function evening(day: number): Mark {
  const time = momentOf(day)
  const id = EVENINGS[day - 1]
  if (id) return mark(id, 'done', time)
  const old = films[(day * 5) % films.length]
  return mark(old?.work.id ?? 0, 'done', time, true)
}

function passed(day: number): Mark[] {
  const time = momentOf(day) - 60 * 60_000
  const done = SPARE_TIME[day - 1]
  const wish = day % 2 ? NEW_WISHES[(day - 1) / 2] : undefined
  return [
    evening(day),
    ...(done ? [mark(done, 'done', time)] : []),
    ...(wish ? [mark(wish, 'mark', time)] : []),
  ]
}

/** All that the member did until so many days after the last evening, the newest first. */
export function marksUntil(day: number): Mark[] {
  const since = Array.from({ length: day }, (_, i) => passed(i + 1)).flat()
  return [...past, ...since].sort((a, b) => b.time - a.time)
}
