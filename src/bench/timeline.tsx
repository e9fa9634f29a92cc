/*
 * Measures the timeline over a record of ten years: its opening, a long scroll, and the time until
 * a new note is seen. The record is filled once and shared, and each measurement waits for it
 * before the screen goes on the stage. The opening time is handed to the work by the stage, so the
 * filling is not part of it.
 */
import type { Database } from '@/db/database'
import type { NewRow } from '@/db/writer'
import { TimelineScreen } from '@/pages/calendar/timeline/TimelineScreen'
import { bareRead, emptyRecord } from './bare'
import { decade, notes, WORKS, workId } from './fixture'
import { duration, longestTask, type Measurement } from './measure'
import { inSight, nextFrame, onStage, until } from './stage'

const LIST = '[data-testid="timeline-list"]'
const ROW = '[data-testid="timeline-event"]'
const NOTES = 5000

/** Notes about works of all ten years. */
function notesOfDecade(works: NewRow<'user_items'>[]): NewRow<'feeds'>[] {
  return notes(NOTES).map((note, n) => {
    // Takes works at even distances: with 10,000 works and 5,000 notes, note 3 goes to work 6. The
    // division has to come out whole, or there is no such element and the destructuring throws.
    const { id, created_at } = works[(n * WORKS) / NOTES]
    return { ...note, user_item_id: id, feed_time: created_at }
  })
}

let ready: Promise<void> | undefined

/** Ten years with 10,000 works, 50,000 steps and 5,000 notes. */
export function decadeWithNotes(database: Database): Promise<void> {
  // Keeps the promise, so that callers who come during the filling wait for the same one and the
  // rows are not inserted twice.
  ready ??= fill(database)
  return ready
}

async function fill(database: Database): Promise<void> {
  await emptyRecord(database)
  const works = decade(WORKS)
  // Works and notes go in with one write, the works first, since the notes refer to their ids.
  await database.write(async (writer) => {
    await writer.insert('user_items', works)
    await writer.insert('feeds', notesOfDecade(works))
  })
}

async function atTimeline(
  database: Database,
  work: (openingMs: number) => number | Promise<number>,
): Promise<number> {
  await decadeWithNotes(database)
  return onStage(database, <TimelineScreen />, () => inSight(ROW) !== null, work)
}

const STRIDE = 400
const STRIDES = 300

const fling = (database: Database): Promise<number> =>
  atTimeline(database, () =>
    longestTask(async () => {
      const list = document.querySelector(LIST)
      // Goes a fixed way, 300 steps of 400 or 120,000 pixels at most, and not to the end of the
      // list as the other flings do.
      for (let stride = 0; stride < STRIDES; stride += 1) {
        list?.scrollBy(0, STRIDE)
        await nextFrame()
      }
    }),
  )

/** From the write of a note until it stands at the top. */
const addNote = (database: Database): Promise<number> =>
  atTimeline(database, () => {
    // The time makes the text differ from run to run. It serves as the id as well, which must be
    // new because the note stays in the record, and it is what the list is searched for.
    const content = `At ${performance.now()}`
    const note = {
      ...notes(1)[0],
      id: content,
      user_item_id: workId(1),
      content,
      feed_time: Date.now(),
    }
    // The clock covers the write and the wait. The list is looked at once a frame, so the result
    // is exact to about one frame.
    return duration(async () => {
      await database.write((writer) => writer.insert('feeds', [note]))
      await until(() => document.querySelector(LIST)?.textContent?.includes(content) ?? false)
    })
  })

export const TIMELINE_MEASUREMENTS: Measurement[] = [
  {
    name: 'Timeline: first rows',
    run: (database) => atTimeline(database, (openingMs) => openingMs),
    bare: bareRead,
    most: 3,
  },
  {
    name: 'Timeline: first rows, in all',
    run: (database) => atTimeline(database, (openingMs) => openingMs),
    most: 1200,
    runs: 3,
  },
  {
    name: 'Timeline: longest task of the opening',
    run: (database) => longestTask(() => atTimeline(database, (openingMs) => openingMs)),
    most: 100,
    runs: 3,
  },
  { name: 'Timeline: longest task of a fling', run: fling, most: 100, runs: 3 },
  { name: 'Timeline: a new note appears', run: addNote, most: 250, runs: 5 },
]
