/*
 * Looks up the user's own works by text, either page by page or all at once for a filter. Both
 * ways share `findWorks`, which sets the owner, the text and the order, and differ in what they
 * add to the query. `matchesText` repeats the text test in memory, so it has to change together
 * with the query.
 */
import type { Database } from '@/db/database'
import { contains, containsInJson, type TableQuery } from '@/db/sql-builder'
import { ownerOf } from '@/db/user-record'
import type { HeadTabFilter } from '@/types/head-tab'
import type { UserItem } from '@/types/record'
import { getModeByKey } from '@/utils/item-types'
import {
  buildThumbQueryCondition,
  FILTER_ALL,
  FILTER_STATUS_ALL,
} from '@/views/records/record-filter'
import { expandMultiShuaItems, matchRecordFilter } from '@/views/records/record-match'

/**
 * Callers take a page shorter than this as the last one.
 */
export const PAGE_ROWS = 50

type ItemQuery = TableQuery<'user_items'>

async function findWorks(
  database: Database,
  text: string,
  narrow: (query: ItemQuery) => ItemQuery,
): Promise<UserItem[]> {
  const owner = await ownerOf(database)
  // Text of nothing but blanks becomes empty and sets no condition.
  const words = text.trim()
  const records = await database
    .get('user_items')
    .query((all) => {
      const own = all.where('owner', '=', owner)
      const matching = words
        ? own.where((is) =>
            is.or([
              contains('title', words),
              containsInJson('author', words),
              contains('publisher', words),
            ]),
          )
        : own
      // `narrow` may have set limit and offset already; SQL still sorts before it cuts, so pages
      // follow the order.
      return narrow(matching).orderBy('created_at', 'desc')
    })
    .fetch()
  return records.map((record) => record.toPureData())
}

/** One page of the user's works with the text in them, the newest first; pages count from 0. */
export const findPage = (database: Database, text: string, page: number): Promise<UserItem[]> =>
  findWorks(database, text, (query) => query.limit(PAGE_ROWS).offset(page * PAGE_ROWS))

/** All works and, of those read several times, all rounds that pass the filter. */
export async function findFiltered(
  database: Database,
  text: string,
  filter: HeadTabFilter,
): Promise<UserItem[]> {
  const { type, status, year, mode, thumb, shia, label, channel } = filter
  // Only what holds for the whole work is asked of the database; the rest can differ from round to
  // round.
  const works = await findWorks(database, text, (query) => {
    const rated = buildThumbQueryCondition(query, thumb)
    const typed = type === FILTER_ALL ? rated : rated.where('type', '=', getModeByKey(type))
    return status === FILTER_STATUS_ALL ? typed : typed.where('status', '=', status)
  })
  // Rounds are unfolded before the test, so one work can give several entries, or none.
  return expandMultiShuaItems(works).filter((entry) =>
    matchRecordFilter(entry, {
      selectYear: year,
      mode,
      thumb,
      itemShia: shia,
      itemLabel: label,
      itemChannel: channel,
    }),
  )
}

/** What the database will find for the text, tried on works that are here already. */
export function matchesText({ title, author, publisher }: UserItem, text: string): boolean {
  // Empty text is part of any title, so every work matches, as in the query.
  const words = text.trim().toLowerCase()
  return [title, publisher, ...author].some((part) => part.toLowerCase().includes(words))
}
