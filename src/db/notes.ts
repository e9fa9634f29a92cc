import { knownReason } from '@/i18n/known-reason'
import type { FeedPayload, LabelRef } from '@/types/record'
import { uuid } from '@/utils/id'
import { canWriteToDatabase } from './can-write'
import { readContent } from './columns'
import { convertFeedToRecord } from './conversions'
import type { Database } from './database'
import { readLabels } from './entries'
import { mergeEntries } from './sync/merge-entries'
import { mergeNote } from './sync/merge-notes'
import type { NoteTexts } from './sync/note-lines'
import { ownerOf } from './user-record'

/**
 * What the work answers; a failure is logged and answered with `failed`. One that the user can do
 * something about rises instead: whoever waits tells the reason.
 */
async function tryWrite<T, F>(name: string, failed: F, work: () => Promise<T>): Promise<T | F> {
  try {
    return await work()
  } catch (error) {
    if (knownReason(error)) throw error
    console.warn(`[${name}]:`, error)
    return failed
  }
}

/** The same, with null for a failure or while writing is refused. */
const writeNote = async <T>(name: string, work: () => Promise<T>): Promise<T | null> =>
  canWriteToDatabase() ? tryWrite(name, null, work) : null

/** The new note's id, or null when it was not written. */
export const addUserItemFeed = (database: Database, payload: FeedPayload): Promise<string | null> =>
  writeNote('addUserItemFeed', async () => {
    const note = { ...payload, id: uuid(), owner: await ownerOf(database) }
    await database.write((writer) => writer.insert('feeds', [convertFeedToRecord(note)]))
    return note.id
  })

type NoteText = Pick<FeedPayload, 'content' | 'contentJSON'>

const textsOf = ({ content, contentJSON }: NoteText): NoteTexts => ({
  content,
  content_json: JSON.stringify(contentJSON),
})

/**
 * Writes text, visibility and labels anew, as far as they are given; answers the work's id, or null
 * when that failed. Labels that have come or gone since the user saw `labelsBefore` stay so, and so do
 * paragraphs since `textBefore`.
 */
export const updateUserItemFeed = (
  database: Database,
  { id = '', item, content, contentJSON, feedType, labelInfo }: Partial<FeedPayload>,
  labelsBefore?: readonly LabelRef[],
  textBefore?: NoteText,
): Promise<string | null> =>
  writeNote('updateUserItemFeed', async () => {
    // Fails, like a new note, when nobody is signed in.
    await ownerOf(database)
    await database.write(async (writer, database) => {
      const row = await writer.find('feeds', id)
      const stored = readLabels(row.label_info)
      const [before, chosen] = [labelsBefore ?? stored, labelInfo ?? []].map((labels) =>
        database.presentRefs(labels),
      )
      const isText = content !== undefined && contentJSON !== undefined
      const merged =
        isText && textBefore
          ? mergeNote(textsOf(textBefore), textsOf({ content, contentJSON }), row)
          : undefined
      await writer.update('feeds', id, {
        content: merged?.content ?? content,
        content_json: merged ? readContent(merged.content_json) : contentJSON,
        feed_type: feedType,
        label_info: labelInfo && mergeEntries((label) => label.id, before, chosen, stored),
      })
    })
    return item ?? ''
  })

/** False when the note was not deleted. */
export async function deleteUserItemFeed(database: Database, feedId: string): Promise<boolean> {
  if (!canWriteToDatabase({ makesRoom: true })) return false
  return tryWrite('deleteUserItemFeed', false, async () => {
    await database.write(async (writer) => {
      await writer.find('feeds', feedId)
      await writer.markDeleted('feeds', [feedId])
    })
    return true
  })
}

export interface FeedEntry {
  /** Milliseconds: the note's own time, else its creation. */
  time: number
  userItemId: string
}

/** The notes of a span of time, both ends included. */
export async function getFeedEntriesInRange(
  database: Database,
  startMs: number,
  endMs: number,
): Promise<FeedEntry[]> {
  return database.raw<FeedEntry>(
    `SELECT coalesce(nullif(feed_time, 0), created_at) AS time, user_item_id AS userItemId
     FROM feeds WHERE owner = ? AND _status != 'deleted' AND time BETWEEN ? AND ?`,
    [await ownerOf(database), startMs, endMs],
  )
}

export interface MonthCount {
  /** "01" to "12" */
  month: string
  sum: number
}

/** Notes per month of their own time. */
export async function getFeedsGroupByMonth(
  database: Database,
  year: number,
): Promise<MonthCount[]> {
  // Months are those of this device's clock, which the engine does not always know.
  const rows = await database.raw<{ feed_time: number }>(
    `SELECT feed_time FROM feeds
     WHERE owner = ? AND _status != 'deleted' AND feed_time != 0 AND feed_time >= ? AND feed_time < ?`,
    [await ownerOf(database), Number(new Date(year, 0)), Number(new Date(year + 1, 0))],
  )
  const sums = new Map<number, number>()
  for (const { feed_time } of rows) {
    const month = new Date(feed_time).getMonth()
    sums.set(month, (sums.get(month) ?? 0) + 1)
  }
  return [...sums]
    .sort(([a], [b]) => a - b)
    .map(([month, sum]) => ({ month: String(month + 1).padStart(2, '0'), sum }))
}
