import type { KnownWork } from './community'
import type { ItemType } from './item'
import type { NoteContent, UserItem } from './record'
import type { SharedListHead, SharedListItem } from './shared-list'

/** A note as its page shows it; it may be somebody else's. */
export interface SharedNote {
  id: string
  /** Empty while nobody has told. */
  owner: string
  /** Its author's, where the server has told it. */
  nickname: string
  content: string
  contentJSON: NoteContent
  /** When it was written, in milliseconds; 0 when it is not known. */
  time: number
}

/** The work of a shared note: the user's own record, or what the server tells of it. */
export type SharedWork = Partial<UserItem> | KnownWork

export interface RankShare {
  title: string
  /** The works in the order of the ranking. */
  list: readonly UserItem[]
}

export interface SharedListShare {
  id: string
  title: string
  list: SharedListHead
  items: readonly SharedListItem[]
  memberCount: number
}

export type CalendarPeriodType = 'week' | 'month'

/** What is to be made a picture of. */
export type ShareRouteParams =
  /** The works that the person's list shows at this moment. */
  | { type: 'item' }
  | { type: 'rank'; item: RankShare }
  | { type: 'annually'; year: number; month?: number }
  | { type: 'feed'; item: SharedNote; relatedItem: SharedWork }
  | { type: 'user-item'; item: UserItem }
  | { type: 'shared-list'; item: SharedListShare }
  | {
      type: 'calendar-week'
      item: { initialView: CalendarPeriodType; calendarTypes: readonly ItemType[] }
    }
