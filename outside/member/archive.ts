import { constants, deflateRawSync } from 'node:zlib'
import { strToU8, Zip, ZipPassThrough, type Zippable, zipSync } from 'fflate'
import { shortEntry, shortFilm, VIEWER, yearOf } from '../sites/letterboxd.js'
import type { Work } from '../works/work.js'
import { dayOf, diary, JOINED, nameOf, seenBefore, seenOfMany, watchlist } from './diary.js'

type Cell = string | number
type Row = Cell[]

const cell = (value: Cell): string =>
  /[",\r\n]/.test(String(value)) ? `"${String(value).replaceAll('"', '""')}"` : String(value)

const csv = (head: string, rows: Row[]): Uint8Array =>
  strToU8([head, ...rows.map((row) => row.map(cell).join(','))].join('\n'))

const film = (work: Work): Row => [nameOf(work), yearOf(work), shortFilm(work)]

const FILM = 'Date,Name,Year,Letterboxd URI'

export const FAULTS = ['sizes', 'climbing', 'bomb'] as const

interface ArchiveWish {
  /** How many days have passed for the member. */
  day?: number
  /** How many films there shall be; all that the member has seen, without it. */
  films?: number
  /**
   * What only an enemy would make:
   * - sizes: every file is longer than the archive says
   * - climbing: some paths lead out of the folder that the archive is unpacked into
   * - bomb: a file of 100 MB in an archive of 100 KB, which says that it is short
   */
  fault?: (typeof FAULTS)[number]
}

/** The bytes in a bomb. */
export const BOMB = 100 * 1024 * 1024

/** The films of files whose paths climb. */
export const CLIMBER = 'The Climber'

function filesOf({ day = 0, films = 0 }: ArchiveWish): Zippable {
  const own = [...diary(day), ...seenBefore(day)].reverse()
  const first = own.filter(({ work }, i) => own.findIndex((one) => one.work === work) === i)
  const many = seenOfMany(Math.max(0, films - first.length))
  const once = [...first, ...many]
  const added = (watched: string): string => (watched > JOINED ? watched : JOINED)
  const entries = [...diary(day).reverse(), ...many.filter((_, i) => i % 3 === 0)]
  return {
    'watched.csv': csv(
      FILM,
      once.map(({ work, watched }) => [added(watched), ...film(work)]),
    ),
    'ratings.csv': csv(
      `${FILM},Rating`,
      once
        .filter(({ rating }) => rating)
        .map(({ work, watched, rating }) => [added(watched), ...film(work), rating]),
    ),
    'diary.csv': csv(
      `${FILM},Rating,Rewatch,Tags,Watched Date`,
      entries.map((entry) => [
        dayOf(entry.time),
        nameOf(entry.work),
        yearOf(entry.work),
        shortEntry(entry),
        entry.rating || '',
        entry.again ? 'Yes' : '',
        entry.tags.join(', '),
        entry.watched,
      ]),
    ),
    'reviews.csv': csv(
      `${FILM},Rating,Rewatch,Review,Tags,Watched Date`,
      entries
        .filter(({ review }) => review)
        .map((entry) => [
          dayOf(entry.time),
          nameOf(entry.work),
          yearOf(entry.work),
          shortEntry(entry),
          entry.rating || '',
          entry.again ? 'Yes' : '',
          entry.review,
          entry.tags.join(', '),
          entry.watched,
        ]),
    ),
    'watchlist.csv': csv(
      FILM,
      watchlist(day).map(({ work, time }) => [dayOf(time), ...film(work)]),
    ),
    'profile.csv': csv('Date Joined,Username,Given Name,Favorite Films', [
      [JOINED, VIEWER.name, VIEWER.shown, ''],
    ]),
    'comments.csv': csv('Date,Content,Comment', [
      ['2024-03-02', 'https://boxd.it/1', 'So true & <3'],
    ]),
    'lists/films-for-a-rainy-week.csv': csv('Position,Name,Year,URL,Description', [
      [1, 'Seven Samurai', 1954, `${VIEWER.name}/list`, ''],
    ]),
    // Of the same name as a file that counts, and no longer the member's.
    'deleted/diary.csv': csv(`${FILM},Rating,Rewatch,Tags,Watched Date`, [
      ['2020-01-01', 'A Deleted Film', 2019, 'https://boxd.it/2', 1, '', '', '2020-01-01'],
    ]),
  }
}

/** Where an archive tells the length of a file, before it and at the end: what is before, and how far on. */
const HEADS = [
  [[0x50, 0x4b, 3, 4], 22],
  [[0x50, 0x4b, 1, 2], 24],
] as const

/** Says of every file that it has ten bytes. */
function understate(archive: Uint8Array): Uint8Array {
  const bytes = Buffer.from(archive)
  for (const [head, offset] of HEADS) {
    const mark = Buffer.from(head)
    for (let at = bytes.indexOf(mark); at >= 0; at = bytes.indexOf(mark, at + 1)) {
      bytes.writeUInt32LE(10, at + offset)
    }
  }
  return bytes
}

/** Empty lines, packed as often as they are long; the archive tells the packed length as the whole one. */
function bomb(path: string): Uint8Array {
  const pieces: Uint8Array[] = []
  const zip = new Zip((_error, piece) => pieces.push(piece))
  const file = new ZipPassThrough(path)
  file.compression = 8
  zip.add(file)
  const lines = new Uint8Array(BOMB / 100).fill(10)
  const packed = deflateRawSync(lines, { finishFlush: constants.Z_FULL_FLUSH })
  for (let i = 0; i < 100; i++) file.push(packed)
  file.push(deflateRawSync(''), true)
  zip.end()
  return Buffer.concat(pieces)
}

/** What Letterboxd lets the member take along, or what an enemy would make of it. */
export function exportArchive(wish: ArchiveWish = {}): Uint8Array {
  const files = filesOf(wish)
  const stray = csv(FILM, [['2020-01-01', CLIMBER, 2020, 'https://boxd.it/3']])
  switch (wish.fault) {
    case 'sizes':
      return understate(zipSync(files))
    case 'climbing':
      return zipSync({
        ...files,
        '../watched.csv': stray,
        '/../../diary.csv': stray,
        '..\\ratings.csv': stray,
      })
    case 'bomb':
      return bomb('watched.csv')
  }
  return zipSync(files)
}
