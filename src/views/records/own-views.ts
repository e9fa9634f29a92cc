import type { UserSetting } from '@/state/user-setting'
import type { TypeKey } from '@/types/item'
import type { FILTER_ALL } from './record-filter'

type OwnViews = Pick<UserSetting, 'bookViewMode' | 'movieViewMode' | 'showViewMode'>

/** What a list may show; a list of all types has no view of its own. */
export type ListType = TypeKey | typeof FILTER_ALL

/** The view that lists of a type have in place of the general one; null without one. */
export function ownViewOf(
  type: ListType,
  { bookViewMode, movieViewMode, showViewMode }: OwnViews,
): 'shelves' | 'tickets' | null {
  if (type === 'book') {
    // Older versions called them "horizontal".
    return bookViewMode === 'shelves' || bookViewMode === 'horizontal' ? 'shelves' : null
  }
  const mode = type === 'movie' ? movieViewMode : type === 'show' ? showViewMode : undefined
  return mode === 'tickets' ? 'tickets' : null
}

export interface OwnViewChoice {
  bookViewMode: 'default' | 'shelves'
  movieViewMode: 'default' | 'tickets'
  showViewMode: 'default' | 'tickets'
}

/** The settings that turn a type's own view on or off. */
export function setOwnView(type: ListType, on: boolean): Partial<OwnViewChoice> {
  if (type === 'book') return { bookViewMode: on ? 'shelves' : 'default' }
  if (type === 'movie') return { movieViewMode: on ? 'tickets' : 'default' }
  if (type === 'show') return { showViewMode: on ? 'tickets' : 'default' }
  return {}
}
