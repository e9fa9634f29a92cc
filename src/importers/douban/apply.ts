import { readNames, readObject } from '@/db/columns'
import { convertFeedToRecord, convertUserItemToRecord, roundColumns } from '@/db/conversions'
import { workName } from '@/db/imported-rows'
import type { Row } from '@/db/schema'
import type { RowChange } from '@/db/writer'
import type { TimeInfoRound, UserItemExtra } from '@/types/record'
import { formatDateKey, toMillis } from '@/utils/days'
import { isNameId, nameId } from '@/utils/id'
import { pageCount } from '@/works/page-count'
import type { ImportCounters } from '../engine'
import { joinedExtra, type KnownWorks } from '../known-works'
import { noteOf } from '../note-text'
import { roundsOf, withoutTick } from '../row-rounds'
import type { ImportRows } from '../rows'
import {
  DOUBAN_ORIGIN,
  type DoubanEntry,
  describeEntry,
  joinDoubanTimeInfo,
  mergeDoubanTimeInfo,
} from './entries'

/** Never changes: the ids of all that was imported depend on it. */
const NAMESPACE = '8c1b6a52-3f0e-4d57-9a64-0b7e5d2c91fa'

/** Two accounts on one device may import the same work, so the owner belongs to the name. */
const stableId = (name: string, owner = ''): string =>
  nameId(NAMESPACE, owner ? `${owner}/${name}` : name)

export const doubanItemId = (did: string, owner?: string): string =>
  stableId(`douban-item:${did}`, owner)
export const doubanFeedId = (did: string, owner?: string): string =>
  stableId(`douban-comment:${did}`, owner)

/** What a mark that is older than a tick on Letterboxd leaves of it. */
function withoutOlderTick(
  rounds: TimeInfoRound[],
  { letterboxd }: UserItemExtra,
  { status, markTime }: DoubanEntry,
): TimeInfoRound[] {
  const marked = status === 'done' && markTime ? formatDateKey(toMillis(markTime)) : ''
  const ticked = letterboxd?.ticked
  return ticked && marked ? withoutTick(rounds, ticked, marked) : rounds
}

/**
 * What the mark adds to a row, which may be the empty one or, when it joins them, that of another service:
 * nothing that is there is replaced.
 */
function merged(
  row: Row<'user_items'>,
  entry: DoubanEntry,
  joins: boolean,
): RowChange<'user_items'> {
  const { did, status, markTime, thumb, image, info } = entry
  const change: RowChange<'user_items'> = {}
  const extra = readObject<UserItemExtra>(row.extra)
  const before = roundsOf(row)
  const told = withoutOlderTick(before, extra, entry)
  const isTold = told.length < before.length
  // What the user has dated stands for what they know of it.
  const merge = isTold || (joins && isNameId(row.id)) ? joinDoubanTimeInfo : mergeDoubanTimeInfo
  const timeInfo = merge(told, status, markTime)
  if (joins) {
    const page = extra.page || pageCount(info.pages)
    change.extra = joinedExtra(DOUBAN_ORIGIN, { ...extra, ...(page && { page }) }, did)
  }
  if (isTold) {
    const { ticked: _, ...letterboxd } = extra.letterboxd ?? {}
    change.extra = { ...extra, ...change.extra, letterboxd }
  }
  if (JSON.stringify(timeInfo) !== JSON.stringify(before)) {
    Object.assign(change, roundColumns(timeInfo))
  }
  if (row.thumb === -1) change.thumb = thumb
  if (!row.title) change.title = info.title
  if (readNames(row.author).length === 0 && info.author.length > 0) change.author = info.author
  if (!row.publisher) change.publisher = info.publisher
  if (!row.pubdate && !extra.pubdateEdited) change.pubdate = info.pubdate
  if (!row.image) change.image = image
  return change
}

/**
 * Writes some entries, one for each work, and counts what became of them. The first new one counts as
 * created at `createdAt`, each other one a millisecond earlier: lists then have Douban's order.
 */
export async function applyDoubanEntries(
  rows: ImportRows,
  known: KnownWorks,
  entries: readonly DoubanEntry[],
  counters: ImportCounters,
  { skipComments = false, createdAt = Date.now() } = {},
): Promise<void> {
  const { owner } = rows
  const dids = new Map(entries.map(({ did }) => [doubanItemId(did, owner), did]))
  const byWork = await known.rowsOf(rows, dids)
  const commented = skipComments ? [] : entries.filter(({ comment }) => comment !== '')
  const takenItems = await rows.taken('user_items', [
    ...dids.keys(),
    ...entries.map(({ did }) => workName(DOUBAN_ORIGIN, did)),
  ])
  const takenNotes = await rows.taken(
    'feeds',
    commented.map(({ did }) => doubanFeedId(did, owner)),
  )
  const isMissing = ({ did }: DoubanEntry): boolean =>
    !byWork.has(did) &&
    !takenItems.has(doubanItemId(did, owner)) &&
    !takenItems.has(workName(DOUBAN_ORIGIN, did))
  const missing = entries.filter(isMissing)
  const found = await known.find(
    rows,
    new Map(missing.map((entry) => [entry.did, describeEntry(entry)])),
  )

  for (const [place, entry] of entries.entries()) {
    const { did, type, comment, markTime, info } = entry
    const joining = found.get(did)
    const row = byWork.get(did) ?? joining
    const id = row?.id ?? doubanItemId(did, owner)
    if (!row && !isMissing(entry)) {
      counters.skipped += 1
      continue
    }
    const pages = pageCount(info.pages) || undefined
    const fresh = () => ({
      ...convertUserItemToRecord({
        id,
        owner,
        did,
        type,
        origin: DOUBAN_ORIGIN,
        info: { ...info, pages },
      }),
      created_at: createdAt - place,
    })
    const outcome = rows.save('user_items', row, {
      ...(row ? { id, owner } : fresh()),
      ...merged(row ?? rows.empty('user_items'), entry, Boolean(joining)),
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
