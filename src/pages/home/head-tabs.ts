import { COMMON } from '@/constants/common'
import { builtKey, type Translate } from '@/i18n/i18n'
import type { HeadTab, HeadTabFilter } from '@/types/head-tab'
import type { TypeKey } from '@/types/item'
import type { FILTER_ALL } from '@/views/records/record-filter'

/** A tab of Home as it stands in the header. */
export interface TabEntry {
  key: string
  title: string
  /** Of a tab that the user made. */
  filter?: HeadTabFilter
}

export const TYPE_TABS: readonly HeadTab[] = COMMON.TABS.map((key) => ({ key }))

/** The visible tabs; without any, those of the five types. */
export function buildTabs(headTabs: readonly HeadTab[] | undefined, t: Translate): TabEntry[] {
  const visible = (headTabs ?? []).filter(({ hidden }) => !hidden)
  return (visible.length > 0 ? visible : TYPE_TABS).map(({ key, content = '', filter }) =>
    filter ? { key, title: content, filter } : { key, title: t(builtKey(`tab_${key}`)) },
  )
}

/** The type of works that a tab shows. */
export const typeOfTab = ({ key, filter }: TabEntry): TypeKey | typeof FILTER_ALL =>
  filter ? filter.type : (key as TypeKey)
