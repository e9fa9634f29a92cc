import type { Database } from '@/db/database'
import type { Feeds } from '@/db/models/feeds'
import { contains, containsValue } from '@/db/sql-builder'
import { ownerOf } from '@/db/user-record'
import type { LabelRef, UserItem } from '@/types/record'

export const PAGE_SIZE = 10

/** Both ends included, in milliseconds. */
export interface TimeRange {
  start: number
  end: number
}

interface NoteSearch {
  keyword: string
  range?: TimeRange
  pages: number
}

/** The user's own notes, the newest first: all rows of the first pages. */
export async function findNotes(
  database: Database,
  { keyword, range, pages }: NoteSearch,
): Promise<Feeds[]> {
  const owner = await ownerOf(database)
  return database
    .get('feeds')
    .query((query) => {
      let found = query.where('owner', '=', owner)
      if (keyword) found = found.where(contains('content', keyword))
      if (range) {
        const { start, end } = range
        found = found
          .where((is) =>
            is.or([
              is.and([is('feed_time', '>=', start), is('feed_time', '<=', end)]),
              // These count by their creation.
              is.and([
                is('feed_time', '=', 0),
                is('created_at', '>=', start),
                is('created_at', '<=', end),
              ]),
            ]),
          )
          .orderBy('feed_time', 'desc')
      }
      return found
        .orderBy('created_at', 'desc')
        .orderBy('id')
        .limit(PAGE_SIZE * pages)
    })
    .fetch()
}

/** A note with its work, unless that is gone. */
export interface OwnNote {
  feed: Feeds
  item?: UserItem
}

/** Brings the works of notes in one go. */
export async function withWorks(database: Database, feeds: readonly Feeds[]): Promise<OwnNote[]> {
  const ids = new Set(feeds.map(({ userItemId }) => userItemId))
  const found = await database.get('user_items').findAll([...ids])
  const works = new Map([...found].map(([id, work]) => [id, work.toPureData()]))
  return feeds.map((feed) => ({ feed, item: works.get(feed.userItemId) }))
}

/** The user's own notes with a topic of that name. */
export async function findTopicNotes(
  database: Database,
  owner: string,
  { content }: Pick<LabelRef, 'content'>,
): Promise<Feeds[]> {
  const notes = await database
    .get('feeds')
    .query((query) => query.where('owner', '=', owner).where(containsValue('label_info', content)))
    .fetch()
  // The text may also have been found as another member, or as part of a longer name.
  return notes.filter(({ labelInfo }) => labelInfo.some((label) => label.content === content))
}
