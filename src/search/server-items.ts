/*
 * Turns works of other users, whose details arrive as JSON text, into objects that can be shown.
 * The list form converts each work on its own and keeps the order.
 */
import type { LabelRef, TimeInfoRound, UserItemInfo, UserItemTickets } from '@/types/record'
import type { ServerUserItem } from '@/types/server'

/** A work of another user in the form in which the app shows works. */
export interface SharedUserItem
  extends Pick<ServerUserItem, 'stime' | 'etime' | 'scores' | 'local' | 'itemRef' | 'thumb'> {
  id: string
  did: string
  image: string
  type: ServerUserItem['itemSrc']['type']
  origin: string
  info: Partial<UserItemInfo>
  timeInfo: TimeInfoRound[]
  labelInfo: LabelRef[]
  tickets: UserItemTickets
  influence: number
  status: NonNullable<ServerUserItem['status']>
}

/** Fails on text that is no JSON. */
const read = <T>(text: string | undefined, none: T): T => (text && JSON.parse(text)) || none

export function convertObjToSingleItem(item: ServerUserItem): SharedUserItem {
  const { objectId, itemSrc, stime, etime, scores, local, itemRef, thumb } = item
  const { did, image, type, origin } = itemSrc
  // "[]" is a text with content, so it is parsed to an empty list and the fallback of `read` does
  // not apply; the length check below then makes one round from the work's own `stime` and
  // `etime`.
  const rounds = read<TimeInfoRound[]>(item.timeInfo, [])
  return {
    id: objectId,
    did,
    image,
    type,
    origin,
    info: read(itemSrc.info, {}),
    stime,
    etime,
    timeInfo: rounds.length > 0 ? rounds : [{ stime, etime }],
    labelInfo: read(item.labelInfo, []),
    tickets: read(item.tickets, {}),
    scores,
    local,
    itemRef,
    thumb,
    influence: item.influence ?? 0,
    status: item.status ?? 0,
  }
}

/**
 * An undefined list gives an empty one.
 */
export const convertObjToItems = (list: readonly ServerUserItem[] = []): SharedUserItem[] =>
  list.map(convertObjToSingleItem)
