/*
 * Turns loose server rows into typed accounts, rankings and posts. `readPosts` picks a reader by
 * the kind of each post, and rankings are read by the same code whether they come from a post or
 * from the user's own collection. Single values go through `textOf` and `countOf`, so an odd field
 * does not throw away its row.
 */
import type { PlatformAccountRecord, PlatformPost, PublicRank, RankEntry } from '@/types/platform'
import type { UserLabel } from '@/types/record'
import type { Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { countOf, membersOf, rowsOf } from './members'
import { readServerFeed, readWork } from './server-feed'

/**
 * `following` must be exactly true; 1 or "true" counts as not following.
 */
export const readAccount = (row: Fields): PlatformAccountRecord => ({
  id: textOf(row.id),
  name: textOf(row.name),
  bio: textOf(row.bio),
  update_freq: textOf(row.update_freq),
  following: row.following === true,
  avatar: textOf(row.avatar),
})

/**
 * The id stands after the spread so that it replaces the one from `readWork`. Origins without an
 * id are left out.
 */
const readEntry = (row: Fields): RankEntry => ({
  ...readWork(row),
  id: textOf(row.id),
  originList: rowsOf(row.originList)
    .map(({ id, origin }) => ({ id: textOf(id), origin: textOf(origin) }))
    .filter(({ id }) => id !== ''),
})

const readRank = (row: Fields): PublicRank => ({
  id: textOf(row.id),
  title: textOf(row.title),
  desc: textOf(row.desc),
  image: textOf(row.image),
  list: rowsOf(row.list).map(readEntry),
})

/** The public ranking that the user has collected with this row. */
export const readCollectedRank = ({
  label,
  content,
  items,
  options: { image, desc },
}: UserLabel): PublicRank => readRank({ id: label, title: content, list: items, image, desc })

/** Posts of kinds that this app does not know, and notes without their text, have nothing to show. */
export function readPosts(rows: unknown): PlatformPost[] {
  // With `flatMap` an empty array drops a row, and the others keep their order.
  return rowsOf(rows).flatMap((row): PlatformPost[] => {
    const post = { id: textOf(row.id), createdAt: textOf(row.createdAt) }
    const payload = membersOf(row.payload)
    // The kind must be a number: the text "1" counts as 0 and ends in the default case.
    switch (countOf(row.content_type)) {
      case 1: {
        const note = membersOf(row.feed_data)
        // A missing or unreadable note also reads as an object without keys, so this one test
        // covers them all.
        if (Object.keys(note).length === 0) return []
        return [{ ...post, content_type: 1, feed_data: readServerFeed(note) }]
      }
      // A post without items is kept, with an empty list.
      case 2: {
        const items = rowsOf(payload.items).map(readWork)
        return [{ ...post, content_type: 2, payload: { text: textOf(payload.text), items } }]
      }
      case 3:
        return [{ ...post, content_type: 3, payload: readRank(payload) }]
      case 4: {
        const { id, name } = membersOf(row.platform)
        // A platform without a name becomes null, even if it has an id; the post itself stays.
        const platform = textOf(name) ? { id: textOf(id), name: textOf(name) } : null
        return [{ ...post, content_type: 4, payload: readWork(payload), platform }]
      }
      default:
        return []
    }
  })
}
