/*
 * Turns the loosely typed entries that the server keeps for another user into rows for the screen.
 * getUserItems asks for the list and passes the raw entries to convertObjToItems, which converts
 * each by itself. Missing fields get defaults, so one poor entry does not spoil the list.
 */
import { readLabels, readRounds } from '@/db/entries'
import { countOf, jsonOf, membersOf, rowsOf } from '@/services/members'
import { askList } from '@/services/pages'
import { readWork } from '@/services/server-feed'
import type { ItemStatus } from '@/types/item'
import type { NotedWork } from '@/types/server'
import type { Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import type { RecordItem } from '@/views/records/record-item'

/** What another user keeps of a work, as rows show it. */
export interface SharedUserItem extends RecordItem {
  /** The work without what its owner thinks of it: what others can take over. */
  work: NotedWork
  itemRef: string
  influence: number
}

/**
 * A status outside this list, or one sent as text, falls back to 0.
 */
const STATUSES: readonly ItemStatus[] = [0, -1, 1]

function convertObjToSingleItem(item: Fields): SharedUserItem | null {
  const source = membersOf(item.itemSrc)
  const { mediaType } = membersOf(item.tickets)
  // Later spreads win: the source's own fields override those in `info`, and the media type from
  // the tickets counts only where neither has one.
  const work = readWork({ mediaType, ...membersOf(source.info), ...source })
  const { type, title = '', author = [], publisher = '', image = '', customImage = '' } = work
  // Without a type, or with type 0, the entry is dropped by the flatMap in convertObjToItems.
  if (!type) return null
  const stime = textOf(item.stime)
  const etime = textOf(item.etime)
  const rounds = readRounds(jsonOf(item.timeInfo))
  return {
    id: textOf(item.objectId),
    work,
    owner: '',
    did: textOf(work.did),
    type,
    origin: work.origin ?? '',
    title,
    author,
    publisher,
    image,
    customImage,
    thumb: countOf(item.thumb, -1),
    stime,
    etime,
    timeInfo: rounds.length > 0 ? rounds : [{ stime, etime }],
    labelInfo: readLabels(jsonOf(item.labelInfo)),
    tickets: { mediaType: work.mediaType },
    status: STATUSES.find((status) => status === item.status) ?? 0,
    itemRef: textOf(item.itemRef),
    influence: countOf(item.influence),
    channel: '',
    shua: 0,
    extra: {},
  }
}

/** An odd entry is left out. */
export const convertObjToItems = (list: unknown = []): SharedUserItem[] =>
  rowsOf(list).flatMap((item) => convertObjToSingleItem(item) ?? [])

/** The first works of another user; null on any failure. */
export async function getUserItems(uid: string, size = 20): Promise<SharedUserItem[] | null> {
  const path = `users/${encodeURIComponent(uid)}/items`
  // Entries pass through as they came, since convertObjToItems does the checking. A null answer is
  // handed on as null, while an empty list stays an empty list.
  const items = await askList(path, { size }, (item) => item)
  return items && convertObjToItems(items)
}
