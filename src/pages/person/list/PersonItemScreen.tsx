/*
 * Lists the records of one status and lets the user search, filter and sort them. Rows read for
 * the status are spread into works and passes; one of the two is filtered by the fields and the
 * search text, then sorted. The result is deferred before it goes to the list and to
 * personalItemAtom, while the bar gets its count at once. Search text waits for a pause in typing,
 * whereas a change of status takes it over immediately. Until the rows are read, a placeholder
 * stands in for the list.
 */
import { useSetAtom } from 'jotai'
import { useDeferredValue, useEffect, useMemo, useRef, useState } from 'react'
import { View } from 'react-native'
import { COMMON } from '@/constants/common'
import { sectionItem } from '@/db/sections'
import { type TextKey, useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { LazyPlaceholder } from '@/kit/lists/LazyPlaceholder'
import type { RecordListRef } from '@/kit/lists/useListTop'
import { Press } from '@/kit/Press'
import { Screen } from '@/kit/Screen'
import { SearchBar } from '@/kit/SearchBar'
import { Text } from '@/kit/Text'
import { useParams } from '@/kit/useParams'
import { personalItemAtom } from '@/state/hand-over'
import { createStyles, useTheme } from '@/theme/styles'
import type { ItemStatus } from '@/types/item'
import { navigation } from '@/utils/navigation'
import { ActionSheet } from '@/utils/overlays'
import { RecordView } from '@/views/records/RecordView'
import { recordPasses, useReadAhead } from '@/views/records/read-ahead'
import {
  FILTER_ALL,
  type RecordFilter,
  resolveInitialRecordFilter,
} from '@/views/records/record-filter'
import { filterRecords } from '@/views/records/record-match'
import { useLabelCatalogue } from '@/views/records/useLabelCatalogue'
import { useRows } from '@/views/useRows'
import { ItemFilter } from './ItemFilter'
import {
  buildRecordSortSheetConfig,
  DEFAULT_RECORD_SORT,
  RECORD_SORT_FIELDS,
  selectRecordSortField,
  sortRecords,
} from './record-sort'

/**
 * In the order of the tabs. The name is both the key of the tab's text and a part of its testID.
 */
const STATUSES: readonly { status: ItemStatus; name: TextKey }[] = [
  { status: COMMON.NORMAL, name: 'record_normal' },
  { status: COMMON.GIVEUP, name: 'record_giveup' },
  { status: COMMON.ARCHIVE, name: 'record_archive' },
]

/**
 * How long typing must pause before the list is searched, in milliseconds.
 */
const SEARCH_REST_MS = 300

/** The whole record in one list, to be searched, filtered and sorted. */
export function PersonItemScreen() {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const params = useParams('PersonItem')
  const list = useRef<RecordListRef>(null)
  const publish = useSetAtom(personalItemAtom)
  const [status, setStatus] = useState<ItemStatus>(COMMON.NORMAL)
  // The route's params are read once, on mount; from then on the filter belongs to this screen.
  const [filter, setFilter] = useState(() => resolveInitialRecordFilter(params))
  /** Works, not passes, of a year in which they were begun or finished; until the user filters. */
  const [recommends, setRecommends] = useState(params?.recommendMode === true)
  // Each mount begins with the default sort; the choice is kept only in this state.
  const [sort, setSort] = useState(DEFAULT_RECORD_SORT)
  const [searchKey, setSearchKey] = useState('')
  // The latest text typed, ahead of searchKey by up to the pause. As a ref it causes no render at
  // each key.
  const typed = useRef('')
  const resting = useRef<ReturnType<typeof setTimeout>>(undefined)
  // Leaving the screen drops a search that is still waiting.
  useEffect(() => () => clearTimeout(resting.current), [])

  // Undefined means that the rows are not read yet, and is kept apart from an empty list
  // throughout.
  const records = useReadAhead(
    useRows('user_items', (query) => query.where('status', '=', status), `${status}`),
  )
  const catalogue = useLabelCatalogue()
  const { groupLabelMap } = catalogue

  // One entry for each work, used while recommends is on; passes below may hold several for one
  // work. Both depend on the records alone, so typing or filtering does not build them again.
  const items = useMemo(() => records?.map(sectionItem) ?? [], [records])
  const passes = useMemo(() => records?.flatMap(recordPasses) ?? [], [records])
  // Stays undefined until the records are there, so the bar shows no total rather than 0.
  const shown = useMemo(() => {
    if (!records) return undefined
    const options = { ...filter, searchKey, groupLabelMap }
    // The two branches differ in what they count: works, with the year matched in its own mode, or
    // single passes.
    const found = recommends
      ? filterRecords(items, { ...options, yearMode: 'recommend', knownTypesOnly: true })
      : filterRecords(passes, options)
    return sortRecords(found, sort)
  }, [records, items, passes, filter, recommends, searchKey, groupLabelMap, sort])
  // The field and the filter answer at once, the rows follow.
  const rows = useDeferredValue(shown)
  // A single section without a title, as the list wants sections. It follows the deferred rows and
  // may lag behind records, which is why the screen tests both before it shows the list.
  const sections = useMemo(() => rows && [{ title: '', data: rows }], [rows])
  useEffect(() => publish(rows ?? []), [rows, publish])

  // Typing "Ab " stores "ab". Each key starts the 300 ms again, so only the last text of a burst
  // is searched.
  const search = (text: string) => {
    typed.current = text.trim().toLowerCase()
    clearTimeout(resting.current)
    resting.current = setTimeout(() => setSearchKey(typed.current), SEARCH_REST_MS)
  }
  // Takes over the typed text without waiting, so the new tab is not first filtered by the old
  // search and then again. Tapping the present tab keeps recommends.
  const chooseStatus = (next: ItemStatus) => {
    clearTimeout(resting.current)
    setSearchKey(typed.current)
    if (next !== status) setRecommends(false)
    setStatus(next)
  }
  // Serves the sheet and the removed chips alike. Ending recommends here makes the list show
  // passes, which is also what the sheet's preview counts.
  const applyFilter = (next: RecordFilter) => {
    setRecommends(false)
    setFilter(next)
  }
  const chooseSort = () =>
    ActionSheet.show({
      ...buildRecordSortSheetConfig(sort, t),
      // The index counts the rows of the sheet, which is built from the same RECORD_SORT_FIELDS;
      // both must keep one order.
      onPress: (index) => {
        setSort(selectRecordSortField(sort, RECORD_SORT_FIELDS[index]))
        list.current?.scrollToTop()
      },
    })

  return (
    <Screen
      title={t('record')}
      centerComponent={
        <View style={styles.tabs} role="tablist">
          {STATUSES.map(({ status: value, name }) => (
            <Press
              key={value}
              style={styles.tab}
              onPress={() => chooseStatus(value)}
              accessibilityRole="tab"
              aria-selected={value === status}
              testID={`person-items-${name}`}
            >
              <Text style={[styles.tabText, value === status && styles.chosen]}>{t(name)}</Text>
            </Press>
          ))}
        </View>
      }
      rightComponent={
        <IconButton
          name="export-variant"
          onPress={() => navigation.navigate('Share', { type: 'item' })}
          accessibilityLabel={t('share')}
          testID="person-items-share"
        />
      }
      testID="person-items"
    >
      <View style={styles.search}>
        <SearchBar onChangeText={search} testID="person-items-search" />
      </View>
      <ItemFilter
        appliedFilter={filter}
        onApplyFilter={applyFilter}
        onRemoveFilterKey={(field) => applyFilter({ ...filter, [field]: FILTER_ALL })}
        sort={sort}
        onPressSort={chooseSort}
        totalCount={shown?.length}
        getPreviewCount={(next) =>
          records && filterRecords(passes, { ...next, searchKey, groupLabelMap }).length
        }
        catalogue={catalogue}
      />
      {records && sections ? (
        <RecordView
          ref={list}
          sections={sections}
          hideSectionHeader
          fadeBackground={colors.pageBackground}
        />
      ) : (
        <LazyPlaceholder />
      )}
    </Screen>
  )
}

/**
 * Tabs are at least 44 by 44, enough to touch. The chosen style comes after tabText in the list,
 * so its colour wins.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  tabs: { flexDirection: 'row' },
  tab: { minWidth: 44, height: 44, paddingHorizontal: 10, justifyContent: 'center' },
  tabText: { ...fonts.title, color: colors.quietText },
  chosen: { fontWeight: '600', color: colors.text },
  search: { paddingHorizontal: 16 },
}))
