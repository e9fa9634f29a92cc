/*
 * Turns a work and its catalogue detail into the labelled rows of the preview card.
 * buildAttributeRows settles the type, prepares the values that several types share, then runs the
 * one builder that belongs to the type. An empty string is the sign for "no row": the helpers
 * return it for names already shown, for counts below one and for missing values, and the last
 * step filters those rows out. No state is kept between calls.
 */
import { builtKey, type TextKey, type Translate } from '@/i18n/i18n'
import type { TypeKey } from '@/types/item'
import type { CatalogueDetail, PreviewWork } from '@/types/search'
import { entryFields, isSeries, localeKeyMapping, splitCredits } from '@/works/entry-fields'
import { fullMovieDate, movieDateSource, regionalMovieDate } from '@/works/film-dates'
import { firstText, formatTextValue, typeKeyOf } from '@/works/work-text'

type AttributeKey =
  | 'subtitle'
  | 'authors'
  | 'translators'
  | 'publisher'
  | 'pubdate'
  | 'pages'
  | 'isbn'
  | 'director'
  | 'scriptwriter'
  | 'actor'
  | 'episodes'
  | 'duration'

interface AttributeRow {
  key: AttributeKey
  label: string
  /** Never empty. */
  value: string
  /** Its digits stand under one another. */
  tabular: boolean
}

/**
 * Matches one bracketed note at the very start, with the spaces after it. Names are trimmed before
 * it is applied, since the anchor would miss a bracket behind a space. With the separators removed
 * afterwards, "[UK] A. B. Smith" and "a.b. smith" both become "absmith".
 */
const LEADING_NOTE = /^(?:\[[^\]]*\]|【[^】]*】|\([^)]*\)|（[^）]*）)\s*/

/** The form in which two spellings of one name are equal. */
const normalizePersonName = (name: string): string =>
  name
    .trim()
    .replace(LEADING_NOTE, '')
    .replace(/[\s·•.・]+/g, '')
    .toLowerCase()

/** Whether a row of these names would only repeat the authors in the head of the sheet. */
function isAuthorCoveredByHero(author: unknown, credits: unknown): boolean {
  // Both sides go through the same split and normalization, or equal names could miss each other.
  // A name of which nothing is left is dropped.
  const [shown, named] = [author, credits].map((names) =>
    splitCredits(names).map(normalizePersonName).filter(Boolean),
  )
  // The lengths are checked because `every` is true for an empty list. One new name keeps the
  // whole row: with A and B in the head, credits of A alone are covered, while A and C are not.
  return shown.length > 0 && named.length > 0 && named.every((name) => shown.includes(name))
}

interface Unit {
  word: TextKey
  /** A number with or without the unit; whatever else a source writes is shown as it is. */
  count: RegExp
}

/**
 * The pattern is anchored at both ends and ignores case: "320", "320页" and "320 PP" are counts,
 * while "320 pages, hardback" is not and stays as written.
 */
const PAGES: Unit = {
  word: 'detail_unit_pages',
  count: /^(\d+(?:\.\d+)?)\s*(?:页|頁|p|pp|pages?)?$/i,
}
const MINUTES: Unit = {
  word: 'detail_unit_minutes',
  count: /^(\d+(?:\.\d+)?)\s*(?:分钟|分鐘|min|mins|minutes?)?$/i,
}
const EPISODES: Unit = {
  word: 'detail_unit_episodes',
  count: /^(\d+(?:\.\d+)?)\s*(?:集|ep|eps|episodes?)?$/i,
}

function countWithUnit(value: unknown, { word, count }: Unit, translate: Translate): string {
  const text = formatTextValue(value)
  // A number skips the pattern; a text gives its first group. An empty text matches nothing and is
  // returned as it is, which later removes the row.
  const number = typeof value === 'number' ? value : count.exec(text)?.[1]
  if (number === undefined) return text
  // Fractions are cut off, so "320.7" counts as 320. Zero, 0.5, negative numbers, NaN and Infinity
  // all end as an empty string instead of a count.
  const whole = Math.floor(Number(number))
  return Number.isFinite(whole) && whole > 0 ? `${whole} ${translate(word)}` : ''
}

/** A film's date counts only when the detail is surely that of this very work. */
function filmDate(work: PreviewWork, detail: CatalogueDetail): string {
  const { premiereDate, releaseDate } = detail
  // Without a date key or an origin the choice is made here: a series takes its premiere date
  // alone, anything else its release date first. `||` lets an empty release date fall through to
  // the premiere.
  const source =
    detail.movieDateKey || work.origin
      ? movieDateSource(work, detail)
      : isSeries(work, detail)
        ? premiereDate
        : releaseDate || premiereDate
  const text = formatTextValue(source)
  // A text with regional dates is shown whole, before the next line could reduce it to one date.
  if (regionalMovieDate(text)) return text
  // The first candidate that yields a full date wins, in this order; if none does, the source text
  // stands, even when it is only a year or empty.
  return [text, work.sourceDate, work.pubdate].map(fullMovieDate).find(Boolean) ?? text
}

/** What the card of the preview tells of a work, by its type; rows without a value are left out. */
export function buildAttributeRows(
  work: PreviewWork,
  given: CatalogueDetail | null,
  translate: Translate,
): AttributeRow[] {
  // A null detail becomes an empty object, so the reads below give undefined instead of throwing.
  const detail = given ?? {}
  // 'all' has no builder of its own in the table below, so such a work is shown as a book.
  const known = typeKeyOf(work.type)
  const type: TypeKey = known === 'all' ? 'book' : known
  const { labels } = entryFields(type, work, detail)
  const extra = work.extra ?? {}

  const row = (key: AttributeKey, label: TextKey, value: unknown, tabular = false) => ({
    key,
    label: translate(label),
    value: formatTextValue(value),
    tabular,
  })
  // Blanks names that the head already shows, so that the final filter drops their row.
  const unlessShown = (names: unknown) => (isAuthorCoveredByHero(work.author, names) ? '' : names)

  // A subtitle that equals the title is blanked further down, as it would say the same thing
  // twice.
  const named = firstText(detail.subtitle, work.subtitle)
  const subtitle = row(
    'subtitle',
    labels.subtitle,
    named === formatTextValue(work.title) ? '' : named,
  )
  // `??` moves on only from null or undefined. A detail duration of 0 therefore wins over an extra
  // of 120, and the row disappears.
  const minutes = countWithUnit(detail.duration ?? extra.duration, MINUTES, translate)
  const parts = countWithUnit(detail.episodes ?? extra.episodes, EPISODES, translate)
  const episodes = row('episodes', labels.episodes, parts, true)
  const duration = row(
    'duration',
    type === 'movie' ? labels.duration : 'record_edit_movie_pages',
    minutes,
    true,
  )
  // Label slots are shared between the types: the scriptwriter takes its label from `translator`,
  // as the director rows below take theirs from `publisher`.
  const scriptwriter = row('scriptwriter', labels.translator, detail.scriptwriter)
  const { releaseDate, premiereDate, pubDate } = detail
  // The dates are tried in the order given, and the work's own date comes last.
  const dateRow = (...dates: unknown[]) =>
    row('pubdate', labels.pubdate, firstText(...dates, work.pubdate), true)

  // The builders are functions so that only the chosen type's rows are built. The Record type
  // makes the compiler ask for a builder when a type is added.
  const rows: Record<TypeKey, () => AttributeRow[]> = {
    // The ISBN row passes `labels.page` only because `row` needs a text key; the spread then
    // replaces that label with the fixed one.
    book: () => [
      subtitle,
      row('authors', labels.author, unlessShown(detail.authors)),
      row('translators', labels.translator, detail.translators),
      row('publisher', labels.publisher, detail.publisher),
      dateRow(pubDate),
      row(
        'pages',
        labels.page,
        countWithUnit(detail.pages ?? extra.page ?? extra.pages ?? work.pages, PAGES, translate),
        true,
      ),
      { ...row('isbn', labels.page, detail.isbn, true), label: 'ISBN' },
    ],
    // The date comes from filmDate and not from dateRow, because a film's date must first be
    // matched to this work.
    movie: () => [
      subtitle,
      row('director', labels.publisher, detail.director),
      scriptwriter,
      row('actor', builtKey(localeKeyMapping('author', 'movie') ?? ''), unlessShown(detail.actor)),
      row('pubdate', labels.pubdate, filmDate(work, detail), true),
      episodes,
      duration,
    ],
    // When no director is named, the publisher fills the same row.
    sound: () => [
      subtitle,
      row('actor', labels.author, unlessShown(detail.actor)),
      row('director', labels.publisher, firstText(detail.director, detail.publisher)),
      scriptwriter,
      dateRow(releaseDate, premiereDate, pubDate),
      episodes,
      duration,
    ],
    show: () => [
      subtitle,
      // Maoyan's shows have their venue in the place of the cast.
      row(
        'actor',
        labels.author,
        work.origin === 'maoyan' ? detail.actor : unlessShown(detail.actor),
      ),
      row('director', labels.publisher, detail.director),
      scriptwriter,
      dateRow(releaseDate, premiereDate, pubDate),
      duration,
    ],
    entertainment: () => [
      subtitle,
      row('actor', labels.author, unlessShown(detail.actor)),
      row('director', labels.publisher, detail.director),
      scriptwriter,
      dateRow(releaseDate, pubDate),
      duration,
    ],
  }
  return rows[type]().filter(({ value }) => value !== '')
}
