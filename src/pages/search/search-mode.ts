import { COMMON } from '@/constants/common'
import { builtKey, type TextKey } from '@/i18n/i18n'
import type { ItemType } from '@/types/item'

/** Looks for people in the place of works. */
export const USERS = 0

export type SearchMode = ItemType | typeof USERS

/** In the order of the menu. */
export const SEARCH_MODES: readonly SearchMode[] = [
  COMMON.BOOK,
  COMMON.MOVIE,
  COMMON.SOUND,
  COMMON.SHOW,
  COMMON.ENTERTAINMENT,
  USERS,
]

export const typeLabel = (type: ItemType): TextKey => builtKey(`tab_${COMMON.TABS[type - 1]}`)

export const modeLabel = (mode: SearchMode): TextKey =>
  mode === USERS ? 'search_user' : typeLabel(mode)

/** What each menu entry also finds; the same in every language. */
export const MODE_NOTES: { [M in SearchMode]?: string } = {
  [COMMON.SOUND]: '音乐/广播剧/播客/课程等',
  [COMMON.SHOW]: '话剧/歌剧/戏剧/音乐剧等',
  [COMMON.ENTERTAINMENT]: '游戏/剧本杀等',
}

export function placeholderOf(mode: SearchMode): TextKey {
  if (mode === USERS) return 'search_input_placeholder_user'
  return mode === COMMON.BOOK ? 'search_input_placeholder' : 'search_input_placeholder_keyword'
}
