/*
 * Holds the wording and the grouping of a work's entry form as plain data: which text key labels
 * each field, which group the fields stand under, which numbers belong to a type, and which
 * credits are single texts or teams. A full layout exists for each type, and smaller variants,
 * found by type and then by catalogue, name only what differs from it. Because a variant's labels
 * are partial, they have meaning only when laid over the layout of the same type. The two are not
 * merged here.
 */
import type { TextKey } from '@/i18n/i18n'
import type { TypeKey } from '@/types/item'

export type CreditKey = 'author' | 'publisher' | 'translator'
export type FactKey = 'pubdate' | 'page' | 'episodes' | 'duration'
export type SharedKey = 'title' | 'subtitle' | 'cover' | 'desc'
/**
 * A key added here becomes required in `EntryLabels`, so each layout fails to compile until
 * `COMMON_LABELS` or the layout itself names a text for it.
 */
export type EntryKey = 'type' | SharedKey | FactKey | CreditKey

export type EntryLabels = Record<EntryKey, TextKey>

/** How one kind of works differs from the others of its type. */
interface EntryVariant {
  /**
   * Partial, so that a variant can leave out the labels it shares with its type.
   */
  labels?: Partial<EntryLabels>
  group?: TextKey
  /** The credit that is one text; the others are lists of names. */
  single?: CreditKey
  /** The credits that name teams rather than people. */
  teams?: readonly CreditKey[]
  /** The translator shows only where there is one. */
  rareTranslator?: boolean
}

/**
 * `as const` keeps the values as literal types; widened to `string`, they would no longer fit
 * `TextKey` once spread into a layout.
 */
const COMMON_LABELS = {
  type: 'record_edit_type',
  cover: 'entry_cover',
  desc: 'entry_summary',
  page: 'record_edit_book_pages',
  episodes: 'episodes',
  duration: 'duration',
} as const

/**
 * Narrows the two optional members to required ones, so a work whose catalogue has no variant
 * still has a complete set of labels and a group.
 */
interface EntryLayout extends EntryVariant {
  labels: EntryLabels
  group: TextKey
  /** The numbers that belong to the type. */
  numbers: readonly FactKey[]
}

/**
 * The credit keys are slots rather than roles: `translator` is labelled as the scriptwriter of a
 * movie and the arranger of a sound. The common labels are spread first so that a type can replace
 * one, as `show` does with `cover`; spread last, they would undo that.
 */
export const LAYOUTS: Readonly<Record<TypeKey, EntryLayout>> = {
  book: {
    labels: {
      ...COMMON_LABELS,
      title: 'record_edit_book_title',
      subtitle: 'entry_book_subtitle',
      pubdate: 'entry_book_date',
      author: 'record_edit_book_auth',
      publisher: 'record_edit_book_pub',
      translator: 'record_edit_translator',
    },
    group: 'entry_book_group',
    numbers: ['page'],
    single: 'publisher',
  },
  movie: {
    labels: {
      ...COMMON_LABELS,
      title: 'record_edit_movie_title',
      subtitle: 'entry_alias',
      pubdate: 'entry_movie_date',
      author: 'entry_actor',
      publisher: 'record_edit_movie_pub',
      translator: 'record_edit_scriptwriter',
    },
    group: 'entry_movie_group',
    numbers: ['episodes', 'duration'],
  },
  sound: {
    labels: {
      ...COMMON_LABELS,
      title: 'entry_sound_title',
      subtitle: 'record_edit_subtitle',
      pubdate: 'entry_sound_date',
      author: 'record_edit_music_auth',
      publisher: 'record_edit_music_pub',
      translator: 'record_edit_arranger',
    },
    group: 'entry_sound_group',
    numbers: [],
  },
  show: {
    labels: {
      ...COMMON_LABELS,
      cover: 'entry_poster',
      title: 'entry_show_title',
      subtitle: 'entry_alias',
      pubdate: 'entry_show_date',
      author: 'entry_performer',
      publisher: 'record_edit_movie_pub',
      translator: 'record_edit_scriptwriter',
    },
    group: 'entry_show_group',
    numbers: [],
  },
  entertainment: {
    labels: {
      ...COMMON_LABELS,
      title: 'record_edit_title',
      subtitle: 'record_edit_entertainment_subtitle',
      pubdate: 'entry_entertainment_date',
      author: 'record_edit_entertainment_auth',
      publisher: 'record_edit_entertainment_pub',
      translator: 'entry_localize',
    },
    group: 'entry_entertainment_group',
    numbers: [],
    teams: ['translator'],
  },
}

/**
 * Stands apart from `VARIANTS`, which is keyed by catalogue and has no entry for movies.
 */
export const SERIES_LABELS: Partial<EntryLabels> = {
  pubdate: 'entry_tv_date',
  duration: 'entry_tv_duration',
}

/**
 * With `album` set, the publisher slot holds one album title, so its label and `single` change
 * together. Otherwise `single` is present but undefined, and spreading the variant over a layout
 * would overwrite a value there.
 */
const program = (author: TextKey, album = false): EntryVariant => ({
  labels: {
    title: 'entry_program',
    pubdate: 'entry_program_date',
    author,
    publisher: album ? 'entry_album' : 'entry_program_credits',
  },
  group: 'entry_program_group',
  single: album ? 'publisher' : undefined,
  rareTranslator: true,
})

/**
 * One object serves three catalogues, so a change here reaches all of them. The publisher and the
 * translator count as teams but get no label of their own.
 */
const GAME: EntryVariant = {
  labels: {
    title: 'entry_game_title',
    pubdate: 'entry_game_date',
    author: 'entry_game_author',
  },
  group: 'entry_game_group',
  teams: ['author', 'publisher', 'translator'],
}

const SCRIPT: EntryVariant = { labels: { title: 'entry_script' } }

/** By type and the catalogue that the work comes from. */
export const VARIANTS: Readonly<Partial<Record<TypeKey, ReadonlyMap<string, EntryVariant>>>> = {
  sound: new Map([
    ['applepodcast', program('entry_host')],
    ['ximalay', program('entry_host', true)],
    ['manbo', program('entry_voice')],
    ['maoer', program('entry_creator')],
    ['geek', program('entry_creator')],
    ['kuwo', { labels: { title: 'entry_track', publisher: 'entry_album' }, single: 'publisher' }],
    [
      'bangumi',
      { labels: { author: 'entry_artist', publisher: 'entry_label' }, single: 'publisher' },
    ],
  ]),
  show: new Map([['maoyan', { labels: { author: 'entry_venue' }, single: 'author' }]]),
  entertainment: new Map([
    ['igdb', GAME],
    ['bangumi', GAME],
    ['douban', GAME],
    ['mzapp', SCRIPT],
    ['mtdp', SCRIPT],
  ]),
}
