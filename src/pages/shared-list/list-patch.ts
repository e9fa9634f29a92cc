import type { UserItem } from '@/types/record'
import type { SharedListForm, SharedListItem, SharedListPatch } from '@/types/shared-list'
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

/** What the user has changed in the form; the rest may have changed elsewhere. */
export const changesOf = (
  saved: SharedListForm,
  form: SharedListForm,
): Partial<SharedListForm> => ({
  ...(form.title !== saved.title && { title: form.title }),
  ...(form.description !== saved.description && { description: form.description }),
  ...(form.cover !== saved.cover && { cover: form.cover }),
  ...(form.visibility !== saved.visibility && { visibility: form.visibility }),
})

/** Rows that stand in their old order, from the last one up. */
interface Chain {
  id: string
  place: number
  above?: Chain
  length: number
}

const longest = (chains: readonly Chain[]): Chain | undefined =>
  // Of equal ones the lower: of two neighbours the upper one was moved, mostly to the top.
  chains.reduce<Chain | undefined>(
    (best, chain) => (chain.length >= (best?.length ?? 0) ? chain : best),
    undefined,
  )

/** The fewest rows whose moves make the new order of the old one. */
export function movedIds(before: readonly string[], after: readonly string[]): string[] {
  const places = new Map(before.map((id, place) => [id, place]))
  const chains: Chain[] = []
  for (const id of after) {
    const place = places.get(id)
    if (place === undefined) continue
    const above = longest(chains.filter((chain) => chain.place < place))
    chains.push({ id, place, above, length: (above?.length ?? 0) + 1 })
  }
  const staying = new Set<string>()
  for (let chain = longest(chains); chain; chain = chain.above) staying.add(chain.id)
  return chains.flatMap(({ id }) => (staying.has(id) ? [] : [id]))
}

interface Change {
  stored: readonly ListedItem[]
  rows: readonly ListedItem[]
  removed: readonly ListedItem[]
  /** Whether somebody has put the rows in order. */
  sorted: boolean
}

const idsOf = (rows: readonly ListedItem[]): string[] => rows.map(({ id }) => id)

/** What has changed in a list; works that are merely added leave the order to the server. */
export const patchOf = ({ stored, rows, removed, sorted }: Change): SharedListPatch => ({
  added: rows.flatMap(({ id, userItemId }) => (userItemId ? [{ clientKey: id, userItemId }] : [])),
  removed: idsOf(removed),
  order: sorted ? idsOf(rows) : [],
  moved: sorted ? movedIds(idsOf(stored), idsOf(rows)) : [],
})
