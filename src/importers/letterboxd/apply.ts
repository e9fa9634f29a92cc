import { readNames, readObject } from '@/db/columns'
import {
  convertFeedToRecord,
  convertUserItemToRecord,
  convertUserLabelToRecord,
  roundColumns,
} from '@/db/conversions'
import { readLabels } from '@/db/entries'
import { filmName, noteName, tmdbName, workName } from '@/db/imported-rows'
import { inList } from '@/db/json-rows'
import type { Row } from '@/db/schema'
import type { RowChange } from '@/db/writer'
import type {
  LabelOptions,
  LabelRef,
  TimeInfoRound,
  UserItemExtra,
  UserItemTickets,
} from '@/types/record'
import { toMillis } from '@/utils/days'
import { isNameId } from '@/utils/id'
import { roundsOf, withoutTick } from '../row-rounds'
import type { ImportRows } from '../rows'
import { addNew, type LetterboxdFilm, type LetterboxdFilmReview } from './films'
import {
  buildLetterboxdFeedContent,
  extractYear,
  isTmdbDid,
  LETTERBOXD_FEED_TYPE,
  LETTERBOXD_ORIGIN,
  type LetterboxdPrivateExtra,
  letterboxdFeedId,
  letterboxdItemId,
  letterboxdLabelId,
  letterboxdRatingToThumb,
  localDateToISO,
  mergeLetterboxdPrivateExtra,
  mergeLetterboxdTimeInfo,
} from './keys'
import type { KnownFilms } from './known-films'
import type { LetterboxdImportResult } from './state'
import type { MatchedFilm } from './tmdb'

type LabelsOf = (tags: readonly string[]) => LabelRef[]

/** The user's labels by their names; those that are missing are made. */
async function openLabels(rows: ImportRows, tags: readonly string[]): Promise<LabelsOf> {
  if (tags.length === 0) return () => []
  const { owner } = rows
  const all = await rows.columns('user_labels', '1', [], ['id', 'label', 'content', 'options'])
  const taken = await rows.taken(
    'user_labels',
    tags.map((tag) => letterboxdLabelId(tag, owner)),
  )
  const known = new Map<string, LabelRef>()
  const learn = ({ id, label, content }: LabelRef) => {
    const ref = { id, label, content }
    // The user may have given it another name since.
    for (const name of [id, content, content.toLowerCase()]) {
      if (!known.has(name)) known.set(name, ref)
    }
  }
  let highest = 0
  for (const row of all) {
    const { type, labelPriority } = readObject<LabelOptions>(row.options)
    if (type !== 'item') continue
    highest = Math.max(highest, Number(labelPriority) || 0)
    learn(row)
  }
  const labelOf = (tag: string): LabelRef | undefined => {
    const content = tag.trim()
    const id = letterboxdLabelId(content, owner)
    const found = known.get(content) ?? known.get(content.toLowerCase()) ?? known.get(id)
    if (found || !content || taken.has(id)) return found
    highest += 1
    const label = { id, label: '', content }
    const options = { type: 'item', labelPriority: highest } as const
    const record = convertUserLabelToRecord({ ...label, owner, options, items: [] })
    if (rows.save('user_labels', undefined, record) === 'refused') return undefined
    learn(label)
    return label
  }
  return (names) => [...new Set(names.flatMap((name) => labelOf(name) ?? []))]
}

/** The rounds with the film's viewings, and the day of the one that stands for no more than a tick. */
function roundsWith(film: LetterboxdFilm, before: TimeInfoRound[], known: LetterboxdPrivateExtra) {
  const { watchedDates, status } = film
  const { ticked = '' } = known
  if (film.isTicked) {
    const isSeen = before.some(({ etime }) => etime)
    return isSeen
      ? { timeInfo: before, ticked }
      : { timeInfo: mergeLetterboxdTimeInfo(before, status, watchedDates), ticked: watchedDates[0] }
  }
  // They are stored as noon of the time zone of their import, which elsewhere may be another day.
  const imported = new Set([known.watchKeys].flat())
  for (const { key, date } of film.reviews) {
    // Without a viewing's day it is that of the entry, in the time zone of the import as well.
    if (imported.has(key)) imported.add(date)
  }
  const days = watchedDates.filter((day) => !imported.has(day))
  const first = watchedDates.at(-1)
  const isTold = ticked !== '' && first !== undefined && first <= ticked
  return {
    timeInfo: mergeLetterboxdTimeInfo(
      isTold ? withoutTick(before, ticked, first) : before,
      status,
      days,
    ),
    ticked: isTold ? '' : ticked,
  }
}

const isBlank = (value: unknown): boolean => !value || (Array.isArray(value) && value.length === 0)

/** What the film adds to a row, which may be the empty one: nothing that is there is replaced. */
function merged(
  row: Row<'user_items'>,
  { film, metadata }: MatchedFilm,
  labels: readonly LabelRef[],
): RowChange<'user_items'> {
  const change: RowChange<'user_items'> = {}
  const extra = readObject<UserItemExtra>(row.extra)
  const tmdbId = metadata.tmdbId ?? film.tmdbId
  const mediaType = tmdbId ? metadata.mediaType : undefined

  const before = roundsOf(row)
  const { timeInfo, ticked } = roundsWith(film, before, extra.letterboxd ?? {})
  if (JSON.stringify(timeInfo) !== JSON.stringify(before)) {
    Object.assign(change, roundColumns(timeInfo))
  }
  if (row.thumb === -1) change.thumb = letterboxdRatingToThumb(film.rating)

  const { title, author } = metadata
  // A film that came while TMDB was away has Letterboxd's name and number until TMDB tells of it.
  const isToldLate = row.origin === LETTERBOXD_ORIGIN && metadata.matched && !isTmdbDid(row.did)
  if (isToldLate) change.did = metadata.did
  if (!row.title || (isToldLate && row.title === film.name.trim())) {
    change.title = title || film.name
  }
  if (readNames(row.author).length === 0 && author.length > 0) change.author = author
  for (const name of ['subtitle', 'publisher', 'translator', 'desc', 'image'] as const) {
    if (!row[name]) change[name] = metadata[name]
  }
  if (!row.pubdate && !extra.pubdateEdited) change.pubdate = metadata.pubdate || film.year

  const present = readLabels(row.label_info)
  const more = labels.filter(({ id }) => !present.some((label) => label.id === id))
  if (more.length > 0) change.label_info = [...present, ...more]

  const described = Object.entries(metadata.extra).filter(([name]) => isBlank(extra[name]))
  const { filmUri, slug, watchKeys } = film
  change.extra = {
    ...extra,
    ...Object.fromEntries(described),
    letterboxd: {
      ...mergeLetterboxdPrivateExtra(extra.letterboxd, {
        filmUri,
        slug,
        tmdbId,
        mediaType,
        watchKeys,
      }),
      ...(ticked && { ticked }),
    },
  }
  const tickets = readObject<UserItemTickets>(row.tickets)
  if (mediaType && !tickets.mediaType) change.tickets = { ...tickets, mediaType }
  return change
}

const MARKUP = /<\/?(?:i|b|em|strong|blockquote|a|br)\b[^<>]*>|\s+/gi
const bare = (text: string): string => text.replace(MARKUP, '')

/** The day beside it, and an hour for the clocks. */
const NEAR_MS = 37 * 60 * 60_000

interface KnownNote {
  id: string
  text: string
  time: number
}

const timeOf = ({ watchedDate, date }: LetterboxdFilmReview): number =>
  toMillis(localDateToISO(watchedDate || date))

/**
 * Those of a film's reviews that it has no note of. The feed and the archive give one review different keys:
 * it is known again by its text or, once the user has edited that, by the time that imports give it.
 * `sameRoad` has the ids of notes that came by the road of these reviews, where the keys tell all.
 */
function withoutKnown<T extends KnownNote>(
  reviews: readonly T[],
  notes: readonly KnownNote[],
  sameRoad: ReadonlySet<string>,
): T[] {
  const known = [...notes]
  const left = new Set(notes.filter(({ id }) => isNameId(id) && !sameRoad.has(id)))
  const others = reviews.filter((review) => {
    const { text, time } = review
    const same = known.find((one) => one.text === text && Math.abs(one.time - time) <= NEAR_MS)
    if (same) left.delete(same)
    else known.push(review)
    return !same
  })
  return others.filter(({ time }) => {
    const edited = [...left].find((one) => one.time === time)
    if (edited) left.delete(edited)
    return !edited
  })
}

async function openNotes(rows: ImportRows, matches: ReadonlyMap<string, MatchedFilm>) {
  const reviewed = [...matches].filter(([, { film }]) => film.reviews.length > 0)
  const items = JSON.stringify(reviewed.map(([id]) => id))
  const keys = reviewed.flatMap(([, { film }]) => film.reviews.map(({ key }) => key))
  const present = await rows.columns(
    'feeds',
    `user_item_id IN ${inList}`,
    [items],
    ['id', 'user_item_id', 'content', 'feed_time'],
  )
  const notes = new Map<string, KnownNote[]>()
  for (const { id, user_item_id: item, content, feed_time: time } of present) {
    notes.set(item, [...(notes.get(item) ?? []), { id, text: bare(content), time }])
  }
  const taken = await rows.taken('feeds', [
    ...keys.map((key) => letterboxdFeedId(key, rows.owner)),
    ...reviewed.flatMap(([id, { film }]) =>
      film.reviews.map((review) => noteName(id, timeOf(review))),
    ),
  ])
  return { notes, taken }
}

/** Two films of Letterboxd may be one elsewhere: all that is told of either counts. */
function joined(match: MatchedFilm, { film: other }: MatchedFilm): MatchedFilm {
  const both = [match.film, other]
  const [ticked, told] = [true, false].map((isTicked) =>
    both.filter((film) => Boolean(film.isTicked) === isTicked).flatMap((film) => film.watchedDates),
  )
  // A tick says nothing beside a viewing.
  const isTicked = told.length === 0 && ticked.length > 0
  const film: LetterboxdFilm = {
    ...match.film,
    status: other.status === 'done' ? 'done' : match.film.status,
    rating: match.film.rating ?? other.rating,
    watchedDates: [...new Set(isTicked ? ticked : told)].sort().reverse(),
    isTicked,
    watchKeys: [...match.film.watchKeys],
    tags: [...match.film.tags],
    reviews: [...match.film.reviews, ...other.reviews],
  }
  addNew(film.watchKeys, other.watchKeys)
  addNew(film.tags, other.tags)
  return { ...match, film }
}

interface Options {
  skipReviews: boolean
  /** Of the first film; lists put them in the order in which they come. */
  createdAt: number
}

/** What the user may have deleted the film as: one that was added by hand, or came while TMDB was away. */
function otherNames({ film, metadata }: MatchedFilm, owner: string): string[] {
  const { slug, mediaType = 'movie' } = film
  const tmdbId = metadata.tmdbId ?? film.tmdbId
  return [
    filmName(film.name.trim(), extractYear(film.year)),
    ...(tmdbId ? [tmdbName(metadata.tmdbId ? metadata.mediaType : mediaType, tmdbId)] : []),
    ...(slug ? [workName(LETTERBOXD_ORIGIN, slug), letterboxdItemId(slug, mediaType, owner)] : []),
  ]
}

/** Writes some films with their labels and notes, and counts what became of them. */
export async function applyLetterboxdFilms(
  rows: ImportRows,
  known: KnownFilms,
  films: readonly MatchedFilm[],
  counters: LetterboxdImportResult,
  { skipReviews, createdAt }: Options,
): Promise<void> {
  const { owner } = rows
  await known.catchUp(rows)
  const matches = new Map<string, MatchedFilm>()
  for (const match of films) {
    const { did, mediaType, matched } = match.metadata
    if (!matched) counters.unmatched += 1
    const id = known.place(letterboxdItemId(did, mediaType, owner), match)
    const first = matches.get(id)
    if (first) counters.skipped += 1
    matches.set(id, first ? joined(first, match) : match)
  }
  const ids = [...matches.keys()]
  const present = await rows.read('user_items', `id IN ${inList}`, [JSON.stringify(ids)])
  const byId = new Map(present.map((row) => [row.id, row]))
  const taken = await rows.taken('user_items', [
    ...ids,
    ...films.flatMap((match) => otherNames(match, owner)),
  ])
  const tags = [...matches.values()].flatMap(({ film }) => film.tags)
  const labelsOf = await openLabels(rows, tags)
  const { notes, taken: takenNotes } = skipReviews
    ? { notes: new Map<string, KnownNote[]>(), taken: new Set<string>() }
    : await openNotes(rows, matches)

  const addNotes = (item: string, row: Row<'user_items'> | undefined, film: LetterboxdFilm) => {
    const idOf = (key: string) => letterboxdFeedId(key, owner)
    const reviews = film.reviews.flatMap((review) => {
      const content = buildLetterboxdFeedContent(review.text, review.html)
      const id = idOf(review.key)
      if (!content.content || takenNotes.has(id)) return []
      return { id, text: bare(content.content), time: timeOf(review), content, tags: review.tags }
    })
    // The keys of the feed's entries are among those of its viewings.
    const isFeed = film.reviews.some(({ key }) => film.watchKeys.includes(key))
    const before = row && readObject<UserItemExtra>(row.extra).letterboxd?.watchKeys
    const keys = [...film.reviews.map(({ key }) => key), ...((isFeed && before) || [])]
    const sameRoad = new Set(keys.map(idOf))
    for (const { id, time, content, tags } of withoutKnown(
      reviews,
      notes.get(item) ?? [],
      sameRoad,
    )) {
      if (takenNotes.has(noteName(item, time))) continue
      const written = rows.save(
        'feeds',
        undefined,
        convertFeedToRecord({
          ...content,
          id,
          owner,
          item,
          feedType: LETTERBOXD_FEED_TYPE,
          labelInfo: labelsOf(tags),
          feedTime: time,
        }),
      )
      if (written === 'added') counters.feedsAdded += 1
    }
  }

  for (const [place, [id, match]] of [...matches].entries()) {
    const row = byId.get(id)
    if (!row && [id, ...otherNames(match, owner)].some((name) => taken.has(name))) {
      counters.skipped += 1
      continue
    }
    const { did } = match.metadata
    const fresh = () => ({
      ...convertUserItemToRecord({ id, owner, did, type: 2, origin: LETTERBOXD_ORIGIN, info: {} }),
      created_at: createdAt - place,
    })
    const outcome = rows.save('user_items', row, {
      ...(row ? { id, owner } : fresh()),
      ...merged(row ?? rows.empty('user_items'), match, labelsOf(match.film.tags)),
    })
    counters[outcome === 'refused' ? 'skipped' : outcome] += 1
    // A note needs its work.
    if (skipReviews || (outcome === 'refused' && !row)) continue
    addNotes(id, row, match.film)
  }
}
