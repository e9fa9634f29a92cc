import { COMMON } from '@/constants/common'
import type { HeadTab } from '@/types/head-tab'
import type { Stage, TypeKey } from '@/types/item'
import type { LabelRef } from '@/types/record'
import type { CalendarContentMode } from '@/utils/calendar-mode'
import { readSort, type Sort } from '@/utils/sorts'
import { persistedAtom } from './persisted'

/** In the order of the sheet in which one chooses. */
export const TICKET_SORT_FIELDS = ['createdAt', 'ticketDate', 'price'] as const

export type TicketSortField = (typeof TICKET_SORT_FIELDS)[number]
export type TicketSort = Sort<TicketSortField>

/** A stored object may lack any member, so each reader applies the default itself. */
export interface UserSetting {
  headTabs?: HeadTab[]
  /** 1 rows, 4 large rows, 2 three columns, 3 four columns. */
  viewMode?: 1 | 2 | 3 | 4
  bookViewMode?: 'default' | 'shelves' | 'horizontal'
  movieViewMode?: 'default' | 'tickets'
  showViewMode?: 'default' | 'tickets'
  isTypeMode?: boolean
  typeMode?: { key: Stage | 'giveup' | 'archive'; hidden?: boolean }[]
  isLabelMode?: boolean
  labelMode?: number | Record<string, LabelRef[]>
  groupMode?: 'month' | 'year'
  doingSort?: 'createdAt' | 'stime' | 'updatedAt'
  sectionOrder?: 'todo' | 'doing'
  tagMode?: 0 | 1
  channelMode?: 0 | 1
  progressBarMode?: 0 | 1
  progressBarWidth?: 'fixed' | 'full'
  thumbMode?: number

  /** True shows the week, false the month. */
  calendarViewMode?: boolean
  calendarContentMode?: CalendarContentMode
  calendarTitleMode?: boolean
  weekStartDay?: 0 | 1

  /** 0 light, 1 dark, 2 system. */
  appearanceMode?: number
  /** 0 simplified Chinese, 1 traditional Chinese, 2 English, 3 system. */
  languageMode?: number
  fontScale?: number
  fontFamily?: string
  fontList?: string[]

  privacy?: boolean
  policyAgree?: boolean
  shield?: string[]
  searchOrigin?: Partial<Record<TypeKey, string[]>>
  ticketSort?: TicketSort

  /** Whose the import settings are: see `importSettingAtom`, through which they are read and written. */
  importOwner?: string
  doubanUserId?: string
  doubanSkipComments?: boolean
  doubanLastGuid?: string
  doubanLastSyncAt?: string
  doubanAutoSync?: boolean
  doubanAutoAttemptAt?: string
  letterboxdUsername?: string
  letterboxdSkipReviews?: boolean
  letterboxdLastGuid?: string
  letterboxdLastSyncAt?: string
  letterboxdAutoSync?: boolean
  letterboxdAutoAttemptAt?: string
  wereadApiKey?: string
  wereadSkipHighlights?: boolean
  wereadLastSyncAt?: string
  wereadAutoSync?: boolean
  wereadAutoAttemptAt?: string
}

export const normalizeTicketSort = (sort: unknown): TicketSort => readSort(TICKET_SORT_FIELDS, sort)

export const DEFAULT_TICKET_SORT = normalizeTicketSort(undefined)

/** The import settings that belong to one user; the others are the device's. */
export const NO_IMPORTS = {
  doubanUserId: '',
  doubanLastGuid: '',
  doubanLastSyncAt: '',
  doubanAutoSync: false,
  doubanAutoAttemptAt: '',
  letterboxdUsername: '',
  letterboxdLastGuid: '',
  letterboxdLastSyncAt: '',
  letterboxdAutoSync: false,
  letterboxdAutoAttemptAt: '',
  wereadApiKey: '',
  wereadLastSyncAt: '',
  wereadAutoSync: false,
  wereadAutoAttemptAt: '',
} satisfies UserSetting

const DEFAULTS: UserSetting = {
  headTabs: COMMON.TABS.map((key) => ({ key })),
  viewMode: 1,
  isTypeMode: false,
  typeMode: [],
  labelMode: 1,
  groupMode: 'month',
  doingSort: 'createdAt',
  sectionOrder: 'todo',
  tagMode: 1,
  channelMode: 1,
  progressBarMode: 1,
  progressBarWidth: 'fixed',
  thumbMode: 1,
  calendarViewMode: false,
  calendarContentMode: 'cover',
  calendarTitleMode: false,
  weekStartDay: 0,
  appearanceMode: 2,
  languageMode: 3,
  fontScale: 1,
  fontFamily: '',
  fontList: [],
  privacy: false,
  policyAgree: false,
  shield: [],
  searchOrigin: {},
  ticketSort: DEFAULT_TICKET_SORT,
  ...NO_IMPORTS,
  doubanSkipComments: false,
  letterboxdSkipReviews: false,
  wereadSkipHighlights: false,
}

const withTicketSort = (setting: UserSetting): UserSetting =>
  'ticketSort' in setting
    ? { ...setting, ticketSort: normalizeTicketSort(setting.ticketSort) }
    : setting

/** What is left of the settings of somebody who has closed their account: nothing that names them. */
export const withoutOwner = ({ headTabs, labelMode }: UserSetting): UserSetting => ({
  // The labels are theirs, and the tabs that choose by them.
  headTabs: headTabs?.filter(({ filter }) => !filter),
  labelMode: typeof labelMode === 'object' ? DEFAULTS.labelMode : labelMode,
  importOwner: '',
  ...NO_IMPORTS,
})

export const userSettingAtom = persistedAtom<UserSetting>('nm_user_setting', DEFAULTS, {
  secrets: { wereadApiKey: 'nm_weread_api_key' },
  read: withTicketSort,
  change: (setting, patch) => ({ ...setting, ...withTicketSort(patch) }),
})
