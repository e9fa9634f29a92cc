/*
 * Carries WeRead books, their notes and their book lists into the record. `worksWithNews` picks
 * the works that are due and marks the new ones; `applyWereadUpdates` takes those marks, looks the
 * rows up again and saves each work before its notes. `syncRankings` turns lists into labels whose
 * members point to item rows, so a book without a row is left out of its list. Saves wait in
 * `rows` until its flush, and reads within the same write do not see them.
 */
import {
  convertFeedToRecord,
  convertUserItemToRecord,
  convertUserLabelToRecord,
} from '@/db/conversions'
import { readMembers, readOptions } from '@/db/entries'
import { isNameIdSql, workName } from '@/db/imported-rows'
import { inList } from '@/db/json-rows'
import type { Row } from '@/db/schema'
import { isNameId } from '@/utils/id'
import { entriesOf } from '@/utils/json'
import { textOf } from '@/utils/text'
import { joinedExtra, joinedId, type KnownWorks } from '../known-works'
import { APART_MS, endsOf, roundsOf } from '../row-rounds'
import type { ImportRows } from '../rows'
import type { DescribedWork } from '../same-described'
import { buildPreparedFeeds, type WereadPreparedFeed, wereadId } from './notes'
import type { WereadSyncResult } from './state'
import { extraOf, WEREAD_ORIGIN, type WereadUpdate, type WereadWork } from './works'

const readItems = (
  rows: ImportRows,
  known: KnownWorks,
  works: readonly Pick<WereadWork, 'did' | 'name'>[],
): Promise<Map<string, Row<'user_items'>>> =>
  known.rowsOf(rows, new Map(works.map(({ did, name }) => [wereadId(name, rows.owner), did])))

/**
 * Matches the sign only at the start of the text or after a line break, `char(10)`; one in the
 * middle of a line does not count.
 */
const QUOTED = `content LIKE '> %' OR instr(content, char(10) || '> ') > 0`

/** Older imports put a sign before each passage, which the note's own form shows as a quote. */
async function cleanupWereadQuotePrefixes(
  rows: ImportRows,
  itemIds: readonly string[],
): Promise<void> {
  // The test for a blockquote keeps out notes whose plain text alone marks the quotation, which
  // would be lost with the sign.
  const notes = await rows.read(
    'feeds',
    `user_item_id IN ${inList} AND ${isNameIdSql('id')} AND (${QUOTED})
     AND instr(content_json, '<blockquote>') > 0`,
    [JSON.stringify(itemIds)],
  )
  for (const note of notes) {
    const { id, owner } = note
    // Two lines "> a" and "> b" become "a" and "b". `content_json` is not passed and so stays as
    // it is.
    rows.save('feeds', note, { id, owner, content: note.content.replace(/^> /gm, '') })
  }
}

/**
 * Passed on from `worksWithNews` to `applyWereadUpdates`, which holds `isNew` against a second
 * look at the rows.
 */
export interface DueWork {
  work: WereadWork
  /** It is not in the record: one that was, and is no more later on, has just been deleted. */
  isNew: boolean
}

/** The works that have something new for the record; those that the user has deleted have not. */
export async function worksWithNews(
  rows: ImportRows,
  known: KnownWorks,
  works: readonly WereadWork[],
): Promise<DueWork[]> {
  const items = await readItems(rows, known, works)
  const ids = [...items.values()].map(({ id }) => id)
  // Runs for each work with a row, due or not: a book without news would otherwise keep the old
  // signs.
  await cleanupWereadQuotePrefixes(rows, ids)
  const idOf = ({ name }: WereadWork) => wereadId(name, rows.owner)
  const missing = works.filter(({ did }) => !items.has(did))
  // A work that joined another service's row has that row's id, so its deletion is looked for
  // under the work name as well. Either one being taken keeps the work out.
  const namesOf = (work: WereadWork) => [idOf(work), workName(WEREAD_ORIGIN, work.did)]
  const taken = await rows.taken('user_items', missing.flatMap(namesOf))
  // Empty unless the run restores. A work whose notes were deleted is then due even when its own
  // row has no news.
  const incomplete = await rows.worksToRestore()
  return works.flatMap((work) => {
    const row = items.get(work.did)
    const isDue = row
      ? incomplete.has(row.id) || work.hasNews(row)
      : !namesOf(work).some((name) => taken.has(name))
    return isDue ? { work, isNew: !row } : []
  })
}

/** Whether the note is as the import has made it. */
const isUntouched = (row: Row<'feeds'>, note: WereadPreparedFeed): boolean =>
  row.content === note.content &&
  row.content_json === JSON.stringify(note.contentJSON) &&
  row.feed_type === 1 &&
  row.label_info === '[]'

/** What a book adds to the row that another service has brought: it may have been read again since. */
function joined(row: Row<'user_items'>, { work, merged, finished = 0 }: WereadUpdate) {
  const rounds = roundsOf(row)
  const last = Math.max(0, ...endsOf(rounds))
  // What the user has dated stands for what they know of it.
  const isAgain = isNameId(row.id) && last > 0 && finished > last + APART_MS
  // An ending 40 days after the last known one counts as another reading, so an empty round goes
  // in front and the old one is no longer first when `merged` sees the row. With 31 days or fewer,
  // or no known ending, the rounds stay.
  const change = merged(isAgain ? { ...row, time_info: JSON.stringify([{}, ...rounds]) } : row)
  // When `merged` leaves `extra` out, the row's own is the base; otherwise the join would replace
  // what is stored there.
  return { ...change, extra: joinedExtra(WEREAD_ORIGIN, change.extra ?? extraOf(row), work.did) }
}

/**
 * Merging into an empty row gives the title and authors that a new row would get, so the
 * comparison sees what would be saved.
 */
function describe(
  { work, merged, finished }: WereadUpdate,
  empty: Row<'user_items'>,
): DescribedWork {
  const { title = '', author = [] } = merged(empty)
  return { type: work.type, title, author, finished }
}

interface Choices {
  skipHighlights: boolean
  /** Lists put the new works in WeRead's order. */
  createdAt(work: WereadWork): number
}

/** Writes some works with their notes, and counts what became of them. */
export async function applyWereadUpdates(
  rows: ImportRows,
  known: KnownWorks,
  updates: readonly (WereadUpdate & DueWork)[],
  result: WereadSyncResult,
  { skipHighlights, createdAt }: Choices,
): Promise<void> {
  const { owner } = rows
  const works = updates.map(({ work }) => work)
  const items = await readItems(rows, known, works)
  const takenItems = await rows.taken(
    'user_items',
    works.map(({ name }) => wereadId(name, owner)),
  )
  // A work that had a row when it was found due and has none now was deleted in between; making it
  // anew would undo that.
  const isMissing = ({ work, isNew }: DueWork): boolean =>
    !items.has(work.did) && isNew && !takenItems.has(wereadId(work.name, owner))
  // Only works about to get a new row are compared with those of other services, so that a match
  // is joined, not added twice.
  const found = await known.find(
    rows,
    new Map(
      updates
        .filter(isMissing)
        .map((update) => [update.work.did, describe(update, rows.empty('user_items'))]),
    ),
  )
  for (const update of updates) {
    const { work, merged, notes } = update
    const joining = found.get(work.did)
    const row = items.get(work.did) ?? joining
    // A joined row keeps its id, and the notes below are attached to that id.
    const id = row?.id ?? wereadId(work.name, owner)
    if (!row && !isMissing(update)) {
      result.skipped += 1
      continue
    }
    const fresh = () => ({
      ...convertUserItemToRecord({
        id,
        owner,
        did: work.did,
        type: work.type,
        origin: WEREAD_ORIGIN,
        info: {},
      }),
      created_at: createdAt(work),
    })
    // For a present row only the id, the owner and the merged columns are given, so its creation
    // time is not reset.
    const outcome = rows.save('user_items', row, {
      ...(row ? { id, owner } : fresh()),
      ...(joining ? joined(joining, update) : merged(row ?? rows.empty('user_items'))),
    })
    result[outcome === 'refused' ? 'failed' : outcome] += 1
    // Notes need their work.
    if (!notes || (outcome === 'refused' && !row)) continue
    const feeds = buildPreparedFeeds(notes, { skipHighlights, owner })
    // Without a watermark the notes were cleared, perhaps on another device, or never there.
    const restores = !row || !extraOf(row).weread
    result.feedsAdded += await addNotes(rows, id, feeds, restores)
  }
}

async function addNotes(
  rows: ImportRows,
  item: string,
  feeds: readonly WereadPreparedFeed[],
  restores: boolean,
): Promise<number> {
  const ids = feeds.map(({ id }) => id)
  // A plain `false` must not be passed: it would override a run that restores, while `undefined`
  // leaves the choice to the run.
  const taken = await rows.taken('feeds', ids, restores ? { restores } : undefined)
  let added = 0
  const absorbed = new Map<string, WereadPreparedFeed>()
  for (const { absorbs, ...feed } of feeds) {
    if (taken.has(feed.id)) continue
    // `isUntouched` later expects this same feed type and empty label list.
    const note = { ...feed, owner: rows.owner, item, feedType: 1 as const, labelInfo: [] }
    if (rows.save('feeds', undefined, convertFeedToRecord(note)) !== 'added') continue
    added += 1
    // Noted only once the new note is accepted, so an old note is not removed without its
    // replacement.
    if (absorbs) absorbed.set(absorbs.id, absorbs)
  }
  if (absorbed.size === 0) return added
  const present = await rows.read('feeds', `id IN ${inList}`, [
    JSON.stringify([...absorbed.keys()]),
  ])
  // A note that the user has edited or labelled differs from what the import made, and stays
  // beside the new one.
  const replaced = present.filter((row) => {
    const note = absorbed.get(row.id)
    return note && isUntouched(row, note)
  })
  await rows.clear(
    'feeds',
    replaced.map(({ id }) => id),
  )
  return added
}

/** The books of each list; lists of one name are one. */
function booksByList(archives: unknown): Map<string, Set<string>> {
  const lists = new Map<string, Set<string>>()
  for (const { name, bookIds } of entriesOf(archives)) {
    const title = textOf(name).trim()
    if (!title) continue
    // Lists "A" with books 1 and 2 and " A " with 2 and 3 become one list "A" with 1, 2 and 3, in
    // order of first appearance.
    const books = lists.get(title) ?? new Set()
    for (const bookId of Array.isArray(bookIds) ? bookIds : []) books.add(textOf(bookId))
    lists.set(title, books)
  }
  return lists
}

const isFromWeread = ({ options }: Row<'user_labels'>): boolean => {
  const { type, source } = readOptions(options)
  return type === 'ranking' && source === 'weread'
}

/** Brings the user's book lists up to date; answers how many were made or changed. */
export async function syncRankings(
  rows: ImportRows,
  known: KnownWorks,
  archives: unknown,
): Promise<number> {
  const lists = booksByList(archives)
  // With no named list in the answer, the present labels are left as they are.
  if (lists.size === 0) return 0
  const { owner } = rows
  const idOf = (name: string) => wereadId(`weread-ranking:${name}`, owner)
  // The SQL only narrows by text; the parsed options decide, as the word may stand elsewhere in
  // them.
  const labels = (await rows.read('user_labels', `instr(options, 'weread') > 0`, [])).filter(
    isFromWeread,
  )
  const dids = [...new Set([...lists.values()].flatMap((books) => [...books]))]
  const works = dids.map((did) => ({ did, name: `weread-book:${did}` }))
  const items = await readItems(rows, known, works)
  const taken = await rows.taken('user_labels', [...lists.keys()].map(idOf))
  let changed = 0
  for (const [name, books] of lists) {
    const id = idOf(name)
    // The user may have given it another name.
    const label =
      labels.find((one) => one.id === id) ?? labels.find(({ content }) => content === name)
    // A list that the user has deleted is not made again.
    if (!label && taken.has(id)) continue
    const present = label ? readMembers(label.items) : []
    // From here on `known` means the label's members, not the parameter. A present member is
    // reused as it is, so that whatever it holds besides its id is kept.
    const known = new Map(present.map((member) => [member.id, member]))
    const members = [...books].flatMap((did) => {
      const item = items.get(did)
      return item ? [known.get(item.id) ?? { id: item.id }] : []
    })
    const listed = new Set(members.map((member) => member.id))
    const others = present.filter((member) => !listed.has(member.id))
    if (others.length > 0) {
      // Works of other origin were put there by the user: WeRead knows nothing of them.
      const own = await rows.read('user_items', `id IN ${inList} AND origin != ?`, [
        JSON.stringify(others.map((member) => member.id)),
        WEREAD_ORIGIN,
      ])
      // A row of other origin may still be joined to a WeRead book; then WeRead's list decides
      // about it, and it is not kept here.
      const ids = new Set(
        own.filter((row) => !joinedId(WEREAD_ORIGIN, extraOf(row))).map((row) => row.id),
      )
      // With a, b and c present and WeRead listing c and d, where a is the user's own addition and
      // b a WeRead book, the members become c, d, a.
      members.push(...others.filter((member) => ids.has(member.id)))
    }
    // A present label keeps its name, as only its members are passed. If they are unchanged the
    // save is skipped and not counted.
    const outcome = rows.save('user_labels', label, {
      ...(label
        ? { id: label.id, owner }
        : convertUserLabelToRecord({
            id,
            owner,
            content: name,
            options: { type: 'ranking', source: 'weread' },
          })),
      items: members,
    })
    if (outcome === 'added' || outcome === 'updated') changed += 1
  }
  return changed
}
