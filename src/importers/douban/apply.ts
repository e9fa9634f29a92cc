import { readNames, readObject } from '@/db/columns'
import { convertFeedToRecord, convertUserItemToRecord, roundColumns } from '@/db/conversions'
import { workName } from '@/db/imported-rows'
import { inList } from '@/db/json-rows'
import type { Row } from '@/db/schema'
import type { RowChange } from '@/db/writer'
import type { UserItemExtra } from '@/types/record'
import { toMillis } from '@/utils/days'
import { nameId } from '@/utils/id'
import type { ImportCounters } from '../engine'
import { noteOf } from '../note-text'
import { roundsOf } from '../row-rounds'
import type { ImportRows } from '../rows'
import { DOUBAN_ORIGIN, type DoubanEntry, mergeDoubanTimeInfo } from './entries'

/** Never changes: the ids of all that was imported depend on it. */
const NAMESPACE = '8c1b6a52-3f0e-4d57-9a64-0b7e5d2c91fa'

/** Two accounts on one device may import the same work, so the owner belongs to the name. */
const stableId = (name: string, owner = ''): string =>
  nameId(NAMESPACE, owner ? `${owner}/${name}` : name)

export const doubanItemId = (did: string, owner?: string): string =>
  stableId(`douban-item:${did}`, owner)
export const doubanFeedId = (did: string, owner?: string): string =>
  stableId(`douban-comment:${did}`, owner)

/** What the mark adds to a row, which may be the empty one: nothing that is there is replaced. */
function merged(
  row: Row<'user_items'>,
  { status, markTime, thumb, image, info }: DoubanEntry,
): RowChange<'user_items'> {
  const before = roundsOf(row)
  const timeInfo = mergeDoubanTimeInfo(before, status, markTime)
  const change: RowChange<'user_items'> = {}
  if (JSON.stringify(timeInfo) !== JSON.stringify(before)) {
    Object.assign(change, roundColumns(timeInfo))
  }
  if (row.thumb === -1) change.thumb = thumb
  if (!row.title) change.title = info.title
  if (readNames(row.author).length === 0 && info.author.length > 0) change.author = info.author
  if (!row.publisher) change.publisher = info.publisher
  if (!row.pubdate && !readObject<UserItemExtra>(row.extra).pubdateEdited) {
    change.pubdate = info.pubdate
  }
  if (!row.image) change.image = image
  return change
}

/**
 * Writes some entries, one for each work, and counts what became of them. The first new one counts as
 * created at `createdAt`, each other one a millisecond earlier: lists then have Douban's order.
 */
export async function applyDoubanEntries(
  rows: ImportRows,
  entries: readonly DoubanEntry[],
  counters: ImportCounters,
  { skipComments = false, createdAt = Date.now() } = {},
): Promise<void> {
  const { owner } = rows
  const commented = skipComments ? [] : entries.filter(({ comment }) => comment !== '')
  const itemIds = entries.map(({ did }) => doubanItemId(did, owner))
  const present = await rows.read(
    'user_items',
    `did IN ${inList} AND origin = ? OR id IN ${inList}`,
    [JSON.stringify(entries.map(({ did }) => did)), DOUBAN_ORIGIN, JSON.stringify(itemIds)],
  )
  const byWork = new Map(present.map((row) => [row.did, row]))
  const takenItems = await rows.taken('user_items', [
    ...itemIds,
    ...entries.map(({ did }) => workName(DOUBAN_ORIGIN, did)),
  ])
  const takenNotes = await rows.taken(
    'feeds',
    commented.map(({ did }) => doubanFeedId(did, owner)),
  )

  for (const [place, entry] of entries.entries()) {
    const { did, type, comment, markTime, info } = entry
    const row = byWork.get(did)
    const id = row?.id ?? doubanItemId(did, owner)
    if (!row && (takenItems.has(id) || takenItems.has(workName(DOUBAN_ORIGIN, did)))) {
      counters.skipped += 1
      continue
    }
    const fresh = () => ({
      ...convertUserItemToRecord({ id, owner, did, type, origin: DOUBAN_ORIGIN, info }),
      created_at: createdAt - place,
    })
    const outcome = rows.save('user_items', row, {
      ...(row ? { id, owner } : fresh()),
      ...merged(row ?? rows.empty('user_items'), entry),
    })
    counters[outcome === 'refused' ? 'skipped' : outcome] += 1
    // A note needs its work.
    if (outcome === 'refused' && !row) continue

    const noteId = doubanFeedId(did, owner)
    const note = noteOf(comment)
    if (skipComments || !note.content || takenNotes.has(noteId)) continue
    const written = rows.save(
      'feeds',
      undefined,
      convertFeedToRecord({
        ...note,
        id: noteId,
        owner,
        item: id,
        feedType: 1,
        labelInfo: [],
        feedTime: toMillis(markTime),
      }),
    )
    if (written === 'added') counters.feedsAdded += 1
  }
}
