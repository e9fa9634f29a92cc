import type { GroupType } from '@/db/sections'
import { builtKey, type Translate } from '@/i18n/i18n'
import type { UserSetting } from '@/state/user-setting'
import type { HeadTab } from '@/types/head-tab'
import type { LabelRef } from '@/types/record'
import { type OwnViewChoice, ownViewOf } from '@/views/records/own-views'
import { FILTER_ALL } from '@/views/records/record-filter'
import { type TabEntry, TYPE_TABS, typeOfTab } from '../head-tabs'

type Statuses = NonNullable<UserSetting['typeMode']>

/** What the page changes, until it is saved. */
export interface ViewDraft extends OwnViewChoice {
  headTabs: HeadTab[]
  viewMode: NonNullable<UserSetting['viewMode']>
  isTypeMode: boolean
  typeMode: Statuses
  isLabelMode: boolean
  /** By the key of the tab. */
  labelMode: Record<string, LabelRef[]>
}

const ALL_STATUSES: Statuses = [
  { key: 'todo' },
  { key: 'doing' },
  { key: 'done' },
  { key: 'giveup' },
  { key: 'archive' },
]

export function draftOf({
  headTabs = [],
  viewMode = 1,
  bookViewMode,
  movieViewMode = 'default',
  showViewMode = 'default',
  isTypeMode = false,
  typeMode = [],
  isLabelMode = false,
  labelMode,
}: UserSetting): ViewDraft {
  return {
    headTabs: headTabs.length > 0 ? headTabs : [...TYPE_TABS],
    viewMode,
    bookViewMode: ownViewOf('book', { bookViewMode }) ? 'shelves' : 'default',
    movieViewMode,
    showViewMode,
    isTypeMode,
    typeMode: typeMode.length > 0 ? typeMode : ALL_STATUSES,
    isLabelMode,
    // Older settings hold a number in its place.
    labelMode: typeof labelMode === 'object' ? labelMode : {},
  }
}

/** An entry of a list that may be shown or hidden; one is always shown. */
interface Entry {
  key: string
  hidden?: boolean
}

const unlessNone = <T extends Entry>(list: T[]): T[] | null =>
  list.some(({ hidden }) => !hidden) ? list : null

/** Null when it would hide the last one that is shown. */
export const toggleEntry = <T extends Entry>(list: readonly T[], key: string): T[] | null =>
  unlessNone(list.map((entry) => (entry.key === key ? { ...entry, hidden: !entry.hidden } : entry)))

/** What is left without a tab and its labels; null when no other tab is shown. */
export function removeTab(
  { headTabs, labelMode }: ViewDraft,
  key: string,
): Pick<ViewDraft, 'headTabs' | 'labelMode'> | null {
  const others = unlessNone(headTabs.filter((tab) => tab.key !== key))
  const { [key]: _, ...labels } = labelMode
  return others && { headTabs: others, labelMode: labels }
}

/** An edited tab keeps its place, a new one comes last. */
export const putTab = (tabs: readonly HeadTab[], tab: HeadTab): HeadTab[] =>
  tabs.some(({ key }) => key === tab.key)
    ? tabs.map((old) => (old.key === tab.key ? tab : old))
    : [...tabs, tab]

/** What a status is called for the works of a tab: books are read, films are watched. */
export function statusName(status: GroupType, tab: TabEntry, t: Translate): string {
  if (status === 'giveup' || status === 'archive') return t(`record_${status}`)
  const type = typeOfTab(tab)
  return t(type === FILTER_ALL ? status : builtKey(`${type}_${status}`))
}
