import type { CursorPage, SeqPage } from '@/types/community'
import type { Envelope } from '@/types/server'
import type { Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { get, type Query } from './client'
import { countOf, membersOf, rowsOf } from './members'

/** The data of an answer; null on any failure. */
async function ask(path: string, query: Query): Promise<unknown> {
  const answer = await get<Envelope>(path, query).catch(() => null)
  return answer?.code === 200 ? (answer.data ?? {}) : null
}

/** What the server lists as one list; null on any failure. */
export async function askList<T>(
  path: string,
  query: Query,
  read: (row: Fields) => T,
): Promise<T[] | null> {
  const data = await ask(path, query)
  return data === null ? null : rowsOf(data).map(read)
}

/** The page after a cursor; the empty one on any failure. */
export async function askPage<T>(
  path: string,
  query: Query,
  read: (row: Fields) => T,
): Promise<CursorPage<T>> {
  const data = await ask(path, query)
  const { list, nextCursor, hasMore } = membersOf(data)
  return {
    list: rowsOf(list).map(read),
    nextCursor: textOf(nextCursor),
    hasMore: hasMore === true,
    ...(data === null && { failed: true }),
  }
}

/** The same for lists whose cursor is a number. */
export async function askSeqPage<T>(
  path: string,
  query: Query,
  read: (row: Fields) => T,
): Promise<SeqPage<T>> {
  const data = await ask(path, query)
  const { list, nextSeqId, hasMore } = membersOf(data)
  return {
    list: rowsOf(list).map(read),
    nextSeqId: countOf(nextSeqId),
    hasMore: hasMore === true,
    ...(data === null && { failed: true }),
  }
}
