/*
 * Turns a user's works and notes into timeline rows, newest first, with a day row ahead of each
 * day's events. Works are filtered by owner and status, notes are grouped by work, and newestFirst
 * asks for a work's entries through pairsOf, which takes them from the cache while the signature
 * and the language still match. The rows come from a generator, so nothing runs, not even the
 * removal of old cache entries, until the first row is pulled.
 */
import { COMMON } from '@/constants/common'
import type { Translate } from '@/i18n/i18n'
import { getRecordWords } from '@/i18n/phrases'
import type { ItemStatus } from '@/types/item'
import { DateFormatter } from '@/utils/dates'
import { dayjs } from '@/utils/dayjs'
import { type DateInput, toMillis } from '@/utils/days'
import { getRecordTimeInfo } from '@/utils/rounds'
import {
  collectItemTimelineEntries,
  type EntryPair,
  getTimelineEntryKey,
  getTimelineTimestamp,
  type TimelineEntry,
  type TimelineNote,
  type TimelineWork,
} from '@/views/timeline/entries'
import { later, newestFirst } from './newest-first'

export interface OwnedWork extends TimelineWork {
  owner: string
  status: ItemStatus
  title: string
  image: string
  customImage: string
  updatedAt: DateInput
  /** When its latest progress was, if that is known; see `newestProgress`. */
  newest?: number
}

export interface OwnedNote extends TimelineNote {
  owner: string
  /** The id of the work that it is about. */
  item: string
  updatedAt?: DateInput
}

type Day = ReturnType<typeof dayjs>

export type TimelineRow<W extends OwnedWork, N extends OwnedNote> =
  | { kind: 'day'; key: string; date: Day }
  | { kind: 'event'; key: string; item: W; entry: TimelineEntry<N>; date: Day }

interface CachedWork<N extends OwnedNote> {
  signature: string
  locale: string | undefined
  t: Translate
  pairs: EntryPair<N>[]
}

type Cache<N extends OwnedNote> = Map<string, CachedWork<N>>

const noteSignature = ({ id, updatedAt, feedTime, time, createdAt, content }: OwnedNote): string =>
  [id, ...[updatedAt, feedTime, time, createdAt].map(toMillis), content].join('\u001e')

/** Changes with everything that a work's entries show. */
function getItemCacheSignature(item: OwnedWork, notes: readonly OwnedNote[]): string {
  // Whatever else a work's entries come to depend on has to be added here, or the cache would go
  // on giving out the old ones.
  const work = [
    ...[item.updatedAt, item.stime, item.etime].map(toMillis),
    item.status,
    item.type,
    item.title,
    item.image,
    item.customImage,
    JSON.stringify(item.timeInfo),
  ].join('\u001f')
  if (notes.length === 0) return work
  return `${work}\u001d${notes.map(noteSignature).join('\u001c')}`
}

/**
 * Notes keep their given order within a work, and the signature depends on it: the same notes in
 * another order make the work be computed again.
 */
function notesByWork<N extends OwnedNote>(notes: readonly N[], owner: string): Map<string, N[]> {
  const byWork = new Map<string, N[]>()
  for (const note of notes) {
    if (note.owner !== owner) continue
    const present = byWork.get(note.item)
    if (present) present.push(note)
    else byWork.set(note.item, [note])
  }
  return byWork
}

interface Options<N extends OwnedNote> {
  cache?: Cache<N>
  locale?: string
}

/**
 * What the user did with their works, newest first, each day behind its own row. Works that say how
 * new they are get computed only when the rows come to their time.
 */
function* personalTimelineRows<W extends OwnedWork, N extends OwnedNote>(
  works: readonly W[],
  notes: readonly N[],
  uid: string,
  t: Translate,
  { cache, locale }: Options<N> = {},
): Generator<TimelineRow<W, N>, void> {
  if (!uid) return
  const kept = new Map<string, W>()
  for (const work of works) {
    // Of two works with one id the later replaces the earlier but takes over its place, which
    // settles ties.
    if (work.owner === uid && work.status === COMMON.NORMAL) kept.set(work.id, work)
  }
  for (const id of cache?.keys() ?? []) if (!kept.has(id)) cache?.delete(id)

  const written = notesByWork(notes, uid)
  const wordsOf = getRecordWords(t)
  const collect = (item: W, own: N[]) =>
    collectItemTimelineEntries(item, own, t, getRecordTimeInfo(item), wordsOf)
  const pairsOf = (item: W): EntryPair<N>[] => {
    const own = written.get(item.id) ?? []
    if (!cache) return collect(item, own)
    const signature = getItemCacheSignature(item, own)
    const known = cache.get(item.id)
    // A locale, when given, decides alone, so a new t function with the same locale still finds
    // the cached entries.
    const sameWords = locale ? known?.locale === locale : known?.t === t
    if (known && known.signature === signature && sameWords) return known.pairs
    const pairs = collect(item, own)
    cache.set(item.id, { signature, locale, t, pairs })
    return pairs
  }
  // Must not lie below the time of any entry of the work, or that entry could come out after older
  // ones. Notes can raise it: a newest of 100 with a note at 250 gives 250. A work without newest
  // counts as infinitely new and is computed in the first batch.
  const newestOf = ({ id, newest = Number.POSITIVE_INFINITY }: W): number =>
    (written.get(id) ?? []).reduce((time, note) => later(time, getTimelineTimestamp(note)), newest)

  let day = { key: '', date: dayjs() }
  for (const { item, entry, ts } of newestFirst([...kept.values()], newestOf, pairsOf)) {
    // Events arrive newest first, so those of one day are adjacent and comparing with the last key
    // is enough. The day's date comes from its newest event and is shared by the others.
    const key = DateFormatter(ts)
    if (key !== day.key) {
      day = { key, date: dayjs(ts) }
      yield { kind: 'day', ...day }
    }
    // Entry keys repeat between works, as in w:progress:0:stime: and x:progress:0:stime:, so the
    // work's id goes in front.
    const eventKey = `${item.id}:${getTimelineEntryKey(entry)}`
    yield { kind: 'event', key: eventKey, item, entry, date: day.date }
  }
}

/** Builds the timeline again and again and computes only the works that have changed. */
export function createPersonalTimelineBuilder<W extends OwnedWork, N extends OwnedNote>() {
  // Shared by build and rows. Each run drops the works that it was not given, so calls that
  // alternate between two users would compute everything anew.
  const cache: Cache<N> = new Map()
  /** The rows one by one, for who needs only the newest. */
  const rows = (
    works: readonly W[],
    notes: readonly N[],
    uid: string,
    t: Translate,
    locale?: string,
  ) => personalTimelineRows(works, notes, uid, t, { cache, locale })
  const build = (...record: Parameters<typeof rows>) => [...rows(...record)]
  return Object.assign(build, { rows, cache, clear: () => cache.clear() })
}
