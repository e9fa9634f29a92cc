/*
 * Brings Letterboxd viewings into the database, either from a user's RSS feed or from an export
 * archive. Both ways reduce their source to a list of films and hand it to Saving, which matches
 * it against TMDB in parts and writes the answered films of a part before it starts the next. The
 * feed way drops entries whose guids were synced before and saves new guids only after the films
 * are written, so a failed run meets them again. Progress goes through the shared letterboxd
 * state.
 */
import type { Database } from '@/db/database'
import type { PickedFile } from '@/platform/picked-file'
import { importSettingAtom } from '@/state/import-settings'
import { store } from '@/state/store'
import { batches, compare } from '@/utils/lists'
import { Turns } from '@/utils/turns'
import type { ImportRun } from '../run'
import { applyLetterboxdFilms } from './apply'
import { readLetterboxdFile } from './archive'
import { LetterboxdRequestError } from './errors'
import { aggregateLetterboxdCsvFiles } from './export-films'
import { aggregateRssItemsToFilms, fetchLetterboxdRss, parseLetterboxdRss } from './feed'
import type { LetterboxdFilm } from './films'
import { KnownFilms } from './known-films'
import { type LetterboxdImportResult, letterboxd } from './state'
import { loadSyncedGuids, saveSyncedGuids } from './synced-guids'
import { type MatchedFilm, matchLetterboxdFilmToTmdb } from './tmdb'
import { TmdbMatches } from './tmdb-matches'

/** Films that are matched at the same time. */
const AT_ONCE = 3

/** So many are matched and then written: a run that is killed keeps them. */
const PART = 50

/** After so many films in a row to which nobody answered there is no network. */
const MOST_UNANSWERED = 10

/**
 * A function rather than a constant: Saving passes its counters to every write, and a shared
 * object would carry one run's figures into the next.
 */
const nothing = (): LetterboxdImportResult => ({
  added: 0,
  updated: 0,
  skipped: 0,
  feedsAdded: 0,
  unmatched: 0,
})

/** Matches films and writes them part by part. */
class Saving {
  private readonly began = Date.now()
  private readonly counters = nothing()
  private readonly known: KnownFilms
  /** How many films in a row nobody has answered for. */
  private silent = 0
  /** Those films: they are written once there is an answer again. */
  private held: MatchedFilm[] = []
  /**
   * Films written so far, which also shifts the creation time of the next part.
   */
  private done = 0
  /** The keys of films of which TMDB has still to tell. */
  readonly open = new Set<string>()

  constructor(
    private readonly run: ImportRun,
    private readonly matches: TmdbMatches,
    database: Database,
  ) {
    this.known = new KnownFilms(database)
    run.atEnd(this.known.stop)
  }

  /**
   * Stays true once reached, because from then on match neither asks for further films nor changes
   * the count.
   */
  private get isOffline(): boolean {
    return this.silent >= MOST_UNANSWERED
  }

  private async match(films: readonly LetterboxdFilm[]): Promise<MatchedFilm[]> {
    const { run, matches } = this
    // ask is bound because it is called as a member of another object and would otherwise lose its
    // run.
    const way = { ask: run.ask.bind(run), wait: run.wait, matches }
    const turns = new Turns(AT_ONCE)
    const matchOne = async (film: LetterboxdFilm) => {
      // Films whose turn comes after the limit is reached give undefined; they are neither written
      // nor held.
      if (this.isOffline) return undefined
      const match = await matchLetterboxdFilmToTmdb(way, film)
      // Whoever was asked before may still answer, which changes nothing any more.
      if (!this.isOffline) this.silent = match.unanswered ? this.silent + 1 : 0
      letterboxd.change({ current: letterboxd.get().current + 1 })
      return match
    }
    // Promise.all keeps the order of the films whichever answer comes first, so a part is still
    // written in the order given.
    const found = await Promise.all(films.map((film) => turns.take(() => matchOne(film))))
    return found.filter((match) => match !== undefined)
  }

  /** Those that have to wait for an answer to another film. */
  private unanswered(films: readonly MatchedFilm[]): MatchedFilm[] {
    const all = films.filter(({ unanswered }) => unanswered)
    // Below the limit only the latest run of silence waits. With A, B and C unanswered and a count
    // of 2, A was followed by an answer and is written, while B and C are held. A count of 0
    // slices from the end and holds nothing.
    return this.isOffline ? all : all.slice(all.length - this.silent)
  }

  private async write(films: readonly MatchedFilm[], skipReviews: boolean): Promise<void> {
    // Each part gets an earlier base time than those written before it: after 50 films it lies 50
    // ms before the start of the run.
    const createdAt = this.began - this.done
    await this.known.prepare(this.run)
    await this.run.write((rows) =>
      applyLetterboxdFilms(rows, this.known, films, this.counters, { skipReviews, createdAt }),
    )
    this.done += films.length
    // The feed sync leaves these keys out of the guids it saves, so their entries are taken up
    // again next time.
    for (const { film, isOpen } of films) {
      if (isOpen) for (const key of film.watchKeys) this.open.add(key)
    }
  }

  async all(films: readonly LetterboxdFilm[]): Promise<LetterboxdImportResult> {
    const { letterboxdSkipReviews: skipReviews = false } = store.get(importSettingAtom)
    const total = films.length
    letterboxd.change({ stage: 'matching', current: 0, total })
    try {
      let seen = 0
      for (const part of batches(films, PART)) {
        const found = [...this.held, ...(await this.match(part))]
        seen += part.length
        // With 120 films the count goes 50, 100, 120, and only the third part is the last. No
        // later answer can release the held films then, so they are written as they are.
        const isLast = seen === total && !this.isOffline
        this.held = isLast ? [] : this.unanswered(found)
        if (isLast) letterboxd.change({ stage: 'writing', current: this.done })
        await this.write(
          found.filter((match) => !this.held.includes(match)),
          skipReviews,
        )
        // Thrown after the write, so the answered films of this part are kept while the held ones
        // stay unwritten.
        if (this.isOffline) throw new LetterboxdRequestError('TMDB does not answer', 'NETWORK')
      }
      letterboxd.change({ current: total })
      return this.counters
    } finally {
      // Runs after the throw above as well, so the matches found before a failure are stored.
      await this.matches.store()
    }
  }
}

const openSaving = async (run: ImportRun, database: Database): Promise<Saving> =>
  new Saving(run, await TmdbMatches.load(), database)

/**
 * Without a guid only the time is passed on.
 */
const markSynced = (run: ImportRun, guid = ''): Promise<void> =>
  run.storeSettings({
    letterboxdLastSyncAt: new Date().toISOString(),
    ...(guid && { letterboxdLastGuid: guid }),
  })

/** What the user's feed shows as new: it names the latest viewings alone. */
export const startLetterboxdRssSync = (database: Database): Promise<LetterboxdImportResult> =>
  letterboxd.start(
    {
      database,
      account: 'letterboxdUsername',
      kind: 'rss',
      first: { stage: 'fetching', mode: 'rss' },
      last: (result) => ({ stage: 'done', result }),
    },
    async (run) => {
      const text = await run.ask(() => fetchLetterboxdRss(run.account, run.wait))
      letterboxd.change({ stage: 'parsing' })
      const items = await parseLetterboxdRss(text)
      const guids = items.map(({ guid }) => guid)
      const synced = await loadSyncedGuids(run.uid)
      const before = new Set(synced)
      const films = aggregateRssItemsToFilms(items.filter(({ guid }) => !before.has(guid)))
      if (films.length === 0) {
        await markSynced(run, guids[0])
        return nothing()
      }
      const saving = await openSaving(run, database)
      const result = await saving.all(films)
      // The open keys of feed films are guids as well as days; the days simply equal no guid here.
      const told = guids.filter((guid) => !saving.open.has(guid))
      await run.ask(() => saveSyncedGuids(run.uid, [...told, ...synced]))
      await markSynced(run, guids[0])
      return result
    },
  )

/**
 * The arguments are swapped for a descending order. A film without any day counts as an empty
 * string and comes after the dated ones.
 */
const newestFirst = (a: LetterboxdFilm, b: LetterboxdFilm): number =>
  compare(b.watchedDates[0] ?? '', a.watchedDates[0] ?? '')

/** Everything that the archive holds, the latest first; what the user has deleted comes back. */
export const startLetterboxdFileImport = (
  database: Database,
  file: PickedFile,
): Promise<LetterboxdImportResult> =>
  letterboxd.start(
    {
      database,
      kind: 'import',
      restores: true,
      first: { stage: 'parsing', mode: 'import' },
      last: (result) => ({ stage: 'done', result }),
    },
    async (run) => {
      const films = await aggregateLetterboxdCsvFiles(await readLetterboxdFile(file))
      const result = await (await openSaving(run, database)).all(films.sort(newestFirst))
      await markSynced(run)
      return result
    },
  )

export const runAutoLetterboxdSync = (database: Database): Promise<unknown> =>
  startLetterboxdRssSync(database)
