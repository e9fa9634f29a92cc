/*
 * Translates between the number of an item type, its key and its icon. Numbers lead into lists by
 * position, keys into a map, and whatever is not found gets a fallback.
 */
import { COMMON } from '@/constants/common'
import type { ItemType, TypeKey } from '@/types/item'

export const TYPE_KEY_TO_CODE: Readonly<Record<TypeKey, ItemType>> = Object.freeze({
  book: COMMON.BOOK,
  movie: COMMON.MOVIE,
  sound: COMMON.SOUND,
  show: COMMON.SHOW,
  entertainment: COMMON.ENTERTAINMENT,
})

const TYPES: ReadonlyMap<unknown, ItemType> = new Map(Object.entries(TYPE_KEY_TO_CODE))

/**
 * The order must follow the type numbers, which begin at 1: type 3 takes index 2,
 * `music-circle-outline`.
 */
const ICONS = [
  'book-open-page-variant',
  'movie-open',
  'music-circle-outline',
  'drama-masks',
  'gamepad-variant',
] as const

type ItemTypeIcon = (typeof ICONS)[number] | 'file-question-outline'

/**
 * Type 0 reads index -1, which is undefined like any place past the end.
 */
const atType = <T>(list: readonly T[], type: unknown): T | undefined =>
  typeof type === 'number' ? list[type - 1] : undefined

export const getKeyByMode = (type: unknown): TypeKey | 'all' => atType(COMMON.TABS, type) ?? 'all'

/** Tabs that the user made have keys of their own; they count as books. */
export const getModeByKey = (key: unknown): ItemType => TYPES.get(key) ?? COMMON.BOOK

export const getIconByMode = (type: unknown): ItemTypeIcon =>
  atType(ICONS, type) ?? 'file-question-outline'
