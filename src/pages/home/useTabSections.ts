import { useAtomValue } from 'jotai'
import { useMemo } from 'react'
import { type GroupType, sectionItem } from '@/db/sections'
import { useLanguage } from '@/i18n/i18n'
import { userSettingAtom } from '@/state/user-setting'
import type { RecordSection } from '@/views/records/record-item'
import { matchRecordFilter } from '@/views/records/record-match'
import type { TabEntry } from './head-tabs'
import { matchOptions, sectionsOf, withLabel } from './home-list'
import { useTabRecords } from './useTabRecords'

/**
 * The works of a tab in sections, live: all of them, or those of one status or label that the user
 * chose. Null until some are known.
 */
export function useTabSections(
  tab: TabEntry,
  status: GroupType | null,
  label: string | null,
): readonly RecordSection[] | null {
  const { groupMode, doingSort, sectionOrder } = useAtomValue(userSettingAtom)
  const language = useLanguage()
  const { records, complete } = useTabRecords(tab)

  // Each step runs only when something changed for it: the record may be long.
  const matching = useMemo(() => {
    if (!tab.filter) return records
    const options = matchOptions(tab.filter, status)
    return records.filter((record) => matchRecordFilter(sectionItem(record), options))
  }, [records, tab.filter, status])
  // biome-ignore lint/correctness/useExhaustiveDependencies: the titles follow the language
  const sections = useMemo(
    () => sectionsOf(matching, tab, status, { groupMode, doingSort, sectionOrder }),
    [matching, tab, status, groupMode, doingSort, sectionOrder, language],
  )
  const shown = useMemo(() => withLabel(sections, label), [sections, label])
  return complete || shown.length > 0 ? shown : null
}
