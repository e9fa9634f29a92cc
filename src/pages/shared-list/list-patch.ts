import type { UserItem } from '@/types/record'
import type { SharedListItem, SharedListPatch } from '@/types/shared-list'
import type { ListedWork } from '@/views/manage/ListedWorks'

/** A work of the list, or one that is still to be put into it: that has the user's record. */
export interface ListedItem extends ListedWork {
  userItemId?: string
}

export const listedItem = ({ id, image, title, info }: SharedListItem): ListedItem => ({
  id,
  image,
  title,
  author: info.author?.length ? info.author : (info.publisher ?? ''),
})

/** Under a key of its own until the server names it. */
export const addedItem = (record: UserItem, clientKey: string): ListedItem => ({
  id: clientKey,
  userItemId: record.id,
  image: record.image,
  customImage: record.customImage,
  title: record.title,
  author: record.author.length > 0 ? record.author : record.publisher,
})

interface Change {
  rows: readonly ListedItem[]
  removed: readonly ListedItem[]
  /** Whether somebody has put the rows in order. */
  sorted: boolean
}

/** What has changed in a list; works that are merely added leave the order to the server. */
export const patchOf = ({ rows, removed, sorted }: Change): SharedListPatch => ({
  added: rows.flatMap(({ id, userItemId }) => (userItemId ? [{ clientKey: id, userItemId }] : [])),
  removed: removed.map(({ id }) => id),
  order: sorted ? rows.map(({ id }) => id) : [],
})
