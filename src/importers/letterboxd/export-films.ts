/*
 * Turns the CSV files of an export archive into one record per film. Diary and review rows are
 * first joined by address into viewings. The watched and ratings files then create the drafts, the
 * viewings are assigned to them, and the watchlist comes last. That order matters: namesakes can
 * be told apart for a viewing only once those two files have noted their days and ratings. A final
 * pass turns the sets and maps of each draft into the lists of its film.
 */
import { append } from '@/utils/lists'
import { hashText, splitNames } from '@/utils/text'
import { createPauses } from '@/utils/timing'
import { noteOf } from '../note-text'
import type { CsvKind, LetterboxdCsvFiles } from './archive'
import { type CsvRow, readCsvRows } from './csv'
import { parseLetterboxdDescription } from './feed'
import type { LetterboxdFilm, LetterboxdFilmReview } from './films'
import { buildFilmKey, extractFilmSlugFromUrl, extractYear, toLocalDateKey } from './keys'

interface Viewing {
  name: string
  year: string
  uri: string
  date: string
  watchedDate: string
  rating?: number
  tags: Set<string>
  review: string
}

/** A film while the files are read. */
interface Draft {
  film: LetterboxdFilm
  viewed: Set<string>
  tags: Set<string>
  /** By their keys. */
  reviews: Map<string, LetterboxdFilmReview>
  /** Which file has told the film's address. */
  addressFrom?: CsvKind
  /**
   * Kept apart from the film's own rating until the end, because Films.viewed compares entries
   * with what the ratings file said.
   */
  diaryRating?: { day: string; rating: number }
  /** The latest days on which these files have the film. */
  days: { watched: string; ratings: string }
}

const nameOf = (row: CsvRow): string => row('Name').trim()
const uriOf = (row: CsvRow): string => row('Letterboxd URI').trim()
const tagsOf = (row: CsvRow): Set<string> => new Set(splitNames(row('Tags'), /,/))

/**
 * A blank cell becomes 0 and other text becomes NaN; both fail the range check and count as not
 * rated, as does anything above 5.
 */
function ratingOf(row: CsvRow): number | undefined {
  const rating = Number(row('Rating').trim())
  return rating > 0 && rating <= 5 ? rating : undefined
}

const viewingOf = (row: CsvRow): Viewing => ({
  name: nameOf(row),
  year: extractYear(row('Year')),
  uri: uriOf(row),
  date: toLocalDateKey(row('Date')),
  watchedDate: toLocalDateKey(row('Watched Date')),
  rating: ratingOf(row),
  tags: tagsOf(row),
  review: row('Review').trim(),
})

/**
 * Compares day keys as text, which works for year-month-day; an empty one loses against any day.
 */
const later = (a: string, b: string): string => (a > b ? a : b)

/**
 * Finds or creates the draft for a row through three indexes over the same objects. Namesakes have
 * different keys in byKey but share one list in alike, and byAddress may lead from several
 * addresses to one draft.
 */
class Films {
  private readonly byKey = new Map<string, Draft>()
  /** Those of one title and year. */
  private readonly alike = new Map<string, Draft[]>()
  private readonly byAddress = new Map<string, Draft>()

  all(): Draft[] {
    return [...this.byKey.values()]
  }

  private at(key: string, name: string, year: string): Draft {
    const present = this.byKey.get(key)
    if (present) return present
    const draft: Draft = {
      film: {
        key,
        name,
        year,
        status: 'todo',
        watchedDates: [],
        watchKeys: [],
        tags: [],
        reviews: [],
      },
      viewed: new Set(),
      tags: new Set(),
      reviews: new Map(),
      days: { watched: '', ratings: '' },
    }
    this.byKey.set(key, draft)
    // Filed under the plain title and year even if the key has an address appended, so that viewed
    // sees all namesakes.
    append(this.alike, buildFilmKey(name, year), draft)
    return draft
  }

  named(name: string, year: string): Draft {
    return this.at(buildFilmKey(name, year), name, year)
  }

  /**
   * The film of a diary entry, which names no more than title and year. Of several it is the one that was
   * marked when the entry was made, and then the one of the same rating.
   */
  viewed({ name, year, date, rating }: Viewing): Draft {
    const alike = this.alike.get(buildFilmKey(name, year)) ?? []
    // The check for a date keeps an entry without one from matching drafts whose days are still
    // empty.
    const marked = alike.filter(({ days }) => date && [days.watched, days.ratings].includes(date))
    const candidates = marked.length > 0 ? marked : alike
    return (
      candidates.find(({ film }) => film.rating === rating) ??
      candidates[0] ??
      this.named(name, year)
    )
  }

  /** Of a file that has each film once: a second address there is another film of the same name. */
  listed(row: CsvRow, kind: CsvKind): Draft {
    const [name, year, uri] = [nameOf(row), extractYear(row('Year')), uriOf(row)]
    const known = this.byAddress.get(uri)
    if (known) return known
    let draft = this.named(name, year)
    // Say the watched file has one title and year at addresses A and B. A fills the plain draft; B
    // finds that draft already addressed by the same file, so it gets a draft of its own with B in
    // the key, and both are flagged. A differing address from another file counts as the same
    // film.
    if (uri && draft.film.filmUri && draft.addressFrom === kind) {
      draft.film.hasNamesake = true
      draft = this.at(`${draft.film.key}:${uri}`, name, year)
      draft.film.hasNamesake = true
    }
    // Rows without an address are never indexed, so the lookup above cannot join unrelated ones.
    if (!uri) return draft
    this.byAddress.set(uri, draft)
    if (!draft.film.filmUri) {
      draft.film.filmUri = uri
      draft.film.slug = extractFilmSlugFromUrl(uri)
      draft.addressFrom = kind
    }
    return draft
  }
}

/**
 * Adds one viewing to its draft. The day watched goes before the day of the entry, and the rating
 * of the latest day wins; on equal days the first one stays.
 */
function addViewing(draft: Draft, viewing: Viewing): void {
  const { film, diaryRating, reviews } = draft
  const { uri, rating, tags, review, watchedDate } = viewing
  const day = watchedDate || viewing.date
  film.status = 'done'
  if (day) draft.viewed.add(day)
  for (const tag of tags) draft.tags.add(tag)
  if (rating && (!diaryRating || day > diaryRating.day)) draft.diaryRating = { day, rating }
  // A review without an address has the same key in the next import, too.
  const key = `letterboxd-csv-review:${uri || `${film.key}:${day}:${hashText(review)}`}`
  // The first review under a key is kept, and a viewing without text adds none.
  if (!review || reviews.has(key)) return
  reviews.set(key, {
    key,
    date: day,
    ...(watchedDate && { watchedDate }),
    rating,
    tags: [...tags],
    text: review,
    ...(uri && { uri }),
  })
}

const TAG = /&lt;(\/?(?:i|b|em|strong|blockquote))&gt;/g

/** The archive has reviews as they were typed, and Letterboxd lets a few tags count in them. */
async function readTyped(review: LetterboxdFilmReview): Promise<void> {
  const typed = noteOf(review.text).contentJSON
  const html = typed.replace(TAG, '<$1>')
  if (html === typed) return
  const { reviewText, reviewHtml } = await parseLetterboxdDescription(html, true)
  if (!reviewText) return
  review.text = reviewText
  review.html = reviewHtml
}

/** What the files of an archive tell of each film together. Long ones let the screen answer meanwhile. */
export async function aggregateLetterboxdCsvFiles(
  files: LetterboxdCsvFiles,
): Promise<LetterboxdFilm[]> {
  const pause = createPauses()
  const each = async (kind: CsvKind, use: (row: CsvRow) => void) => {
    // A file that the archive lacks is read as empty text and gives no rows.
    for (const row of readCsvRows(files[kind] ?? '')) {
      await pause()
      use(row)
    }
  }
  const viewings: Viewing[] = []
  const byAddress = new Map<string, Viewing>()
  const add = (viewing: Viewing) => {
    if (!viewing.name) return
    viewings.push(viewing)
    if (viewing.uri) byAddress.set(viewing.uri, viewing)
  }
  // Diary rows go first so that review rows can complete them; their own review cell is ignored.
  await each('diary', (row) => add({ ...viewingOf(row), review: '' }))
  await each('reviews', (row) => {
    const more = viewingOf(row)
    const entry = byAddress.get(more.uri)
    // A review whose address no diary row has, or that has no address, becomes a viewing of its
    // own.
    if (!entry) return add(more)
    entry.review = more.review || entry.review
    // From here on the review only fills gaps: what the diary row already has stays.
    entry.rating ??= more.rating
    entry.watchedDate ||= more.watchedDate
    entry.date ||= more.date
    for (const tag of more.tags) entry.tags.add(tag)
  })

  const films = new Films()
  for (const kind of ['watched', 'ratings'] as const) {
    await each(kind, (row) => {
      if (!nameOf(row)) return
      const { film, days } = films.listed(row, kind)
      film.status = 'done'
      days[kind] = later(days[kind], toLocalDateKey(row('Date')))
      // A row without a valid rating leaves an earlier one in place.
      if (kind === 'ratings') film.rating = ratingOf(row) ?? film.rating
    })
  }
  for (const viewing of viewings) {
    await pause()
    addViewing(films.viewed(viewing), viewing)
  }
  await each('watchlist', (row) => {
    if (nameOf(row)) films.listed(row, 'watchlist')
  })

  const all = films.all()
  for (const { film, viewed, tags, reviews, days, diaryRating } of all) {
    await pause()
    film.watchKeys = [...viewed].sort().reverse()
    film.watchedDates = [...film.watchKeys]
    // A film watched on 2024-05-01 without any dated viewing gets that one day and the ticked
    // mark, while its watch keys stay empty. The day of the rating serves if the watched file gave
    // none.
    const ticked = film.status === 'done' ? days.watched || days.ratings : ''
    if (viewed.size === 0 && ticked) {
      film.watchedDates = [ticked]
      film.isTicked = true
    }
    // The ratings file wins; the diary's rating is used only where that file gave none.
    film.rating ??= diaryRating?.rating
    film.tags = [...tags]
    film.reviews = [...reviews.values()]
    for (const review of film.reviews) await readTyped(review)
  }
  return all.map(({ film }) => film)
}
