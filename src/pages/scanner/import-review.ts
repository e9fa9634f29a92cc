/*
 * Finds or adds the book of a review, then writes the note that points to it. The note carries its
 * text twice, plain and as HTML.
 */
import type { Database } from '@/db/database'
import { addUserItemFeed } from '@/db/notes'
import { findRecordsOf } from '@/db/own-records'
import { addUserItem } from '@/db/user-items'
import type { WxReadReviewInfo } from '@/types/recognition'
import { escapeHtml } from '@/utils/text'

/**
 * Escaping comes first; the other way round the inserted `<br>` would be escaped too and show as
 * text.
 */
const toHtml = (text: string): string => escapeHtml(text).replaceAll('\n', '<br>')

/** Keeps a review as a note on its book, which becomes a record if it is none. */
export async function importReview(
  database: Database,
  { item, feed }: WxReadReviewInfo,
): Promise<void> {
  // `pic` is taken out so that it does not go into the new record.
  const { pic: _cover, ...book } = item
  const [present] = await findRecordsOf(database, item)
  const id = present?.id ?? (await addUserItem(database, book, 'wx'))
  const { content, quote, stime } = feed
  const note = await addUserItemFeed(database, {
    item: id,
    content: [content, quote].filter(Boolean).join('\n'),
    contentJSON: `<p>${toHtml(content)}</p>${quote && `<blockquote>${toHtml(quote)}</blockquote>`}`,
    feedTime: stime,
  })
  // Turns the null into an error, so that a caller sees one kind of failure.
  if (note === null) throw new Error('the note was not written')
}
