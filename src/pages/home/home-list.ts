import type { UserItems } from '@/db/models/user-items'
import { type GroupType, groupBySection, groupByType } from '@/db/sections'
import type { TextKey, Translate } from '@/i18n/i18n'
import type { StatisticData } from '@/state/statistics'
import type { UserSetting } from '@/state/user-setting'
import type { HeadTabFilter } from '@/types/head-tab'
import { getModeByKey } from '@/utils/item-types'
import { FILTER_ALL } from '@/views/records/record-filter'
import type { RecordSection } from '@/views/records/record-item'
import type { RecordMatchOptions } from '@/views/records/record-match'
import type { Chip } from './Chips'
import { type TabEntry, typeOfTab } from './head-tabs'

const STATUS_TEXTS: Record<GroupType, TextKey> = {
  todo: 'todo',
  doing: 'doing',
  done: 'done',
  giveup: 'record_giveup',
  archive: 'record_archive',
}

/** The statuses to choose from; a type's own tab tells how many works each has. */
export const statusChips = (
  typeMode: UserSetting['typeMode'],
  { key: tabKey, filter }: TabEntry,
  statistic: StatisticData,
  t: Translate,
): Chip<GroupType>[] =>
  (typeMode ?? [])
    .filter(({ hidden }) => !hidden)
    .map(({ key }) => {
      const count = filter ? 0 : statistic[`${tabKey}_${key}` as keyof StatisticData]
      return { key, text: count ? `${t(STATUS_TEXTS[key])} ${count}` : t(STATUS_TEXTS[key]) }
    })

/** The labels to choose from on a tab; older settings hold a number in their place. */
export function labelChips(labelMode: UserSetting['labelMode'], tabKey: string): Chip[] {
  const labels = typeof labelMode === 'object' ? labelMode[tabKey] : undefined
  return (labels ?? []).map(({ id, content }) => ({ key: id, text: content }))
}

/** What the works of a tab that the user made must match. The chosen status decides which date counts. */
export const matchOptions = (
  { year, thumb, shia, label, channel }: HeadTabFilter,
  status: GroupType | null,
): RecordMatchOptions => ({
  selectYear: year,
  thumb,
  itemShia: shia,
  shiaMatchMode: 'atLeast',
  itemLabel: label,
  itemChannel: channel,
  yearMode: status ?? '',
})

type Grouping = Pick<UserSetting, 'groupMode' | 'doingSort' | 'sectionOrder'>

/** The works in sections: of all stages, or of one status when the user chose to see them apart. */
export function sectionsOf(
  records: readonly UserItems[],
  tab: TabEntry,
  status: GroupType | null,
  { groupMode, doingSort, sectionOrder }: Grouping,
): RecordSection[] {
  const type = typeOfTab(tab)
  const passes = tab.filter?.shia ?? FILTER_ALL
  const shared = {
    itemList: records,
    groupBy: groupMode,
    doingSort,
    pass: passes === FILTER_ALL ? undefined : passes,
  }
  if (status) {
    const itemType = type === FILTER_ALL ? FILTER_ALL : getModeByKey(type)
    return groupByType({ ...shared, groupType: status, itemType })
  }
  const itemType = type === FILTER_ALL ? 'all' : type
  return groupBySection({ ...shared, itemType, sectionOrder })
}

export const withLabel = (
  sections: readonly RecordSection[],
  label: string | null,
): readonly RecordSection[] =>
  label === null
    ? sections
    : sections
        .map(({ title, data }) => ({
          title,
          data: data.filter(({ labelInfo }) => labelInfo.some(({ id }) => id === label)),
        }))
        .filter(({ data }) => data.length > 0)
