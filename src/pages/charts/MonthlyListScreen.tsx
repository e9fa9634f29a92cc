/*
 * Lists the works that make up one figure of a month, as named by the route's year, month, kind
 * and optional mode. A query first fetches candidate rows, then getMonthlyList picks from them,
 * and the picked passes go to RecordView as a single section.
 */
import { useMemo } from 'react'
import { sectionItem } from '@/db/sections'
import { builtKey, useText } from '@/i18n/i18n'
import { Loading } from '@/kit/Loading'
import { Screen } from '@/kit/Screen'
import { useParams } from '@/kit/useParams'
import { useTheme } from '@/theme/styles'
import { passesOf } from '@/utils/rounds'
import { RecordView } from '@/views/records/RecordView'
import { countedWork } from '@/views/statistics/counted-work'
import { getMonthlyList } from '@/views/statistics/month-figures'
import { formatMonthTitle } from '@/views/statistics/months'
import { useRows } from '@/views/useRows'
import { mayBeInMonth } from './month-query'

/** The works behind one of a month's figures. */
export function MonthlyListScreen() {
  const { colors } = useTheme()
  const t = useText()
  const { year, month, kind, mode } = useParams('MonthlyList')
  // The key repeats what the query depends on. Mode isn't part of it, since it is applied later,
  // in getMonthlyList.
  const records = useRows('user_items', mayBeInMonth(year, month, kind), `${kind}/${year}/${month}`)
  // The record travels along with its counted form, so that the chosen pass can be looked up
  // afterwards by shua; a pass that isn't found adds no row.
  const sections = useMemo(() => {
    const works = records?.map((record) => ({ ...countedWork(record.row), record })) ?? []
    const data = getMonthlyList(works, year, month, kind, mode).flatMap(
      ({ item, shua }) => passesOf(sectionItem(item.record))[shua] ?? [],
    )
    // With no rows there is no section at all, rather than an empty one.
    return data.length > 0 ? [{ title: '', data }] : []
  }, [records, year, month, kind, mode])
  const title = formatMonthTitle(year, month)
  return (
    <Screen
      title={mode ? `${title} · ${t(builtKey(`tab_${mode}`))}` : title}
      placement="center"
      testID="monthly-list"
    >
      {records ? (
        <RecordView
          sections={sections}
          hideSectionHeader
          emptyText={t('empty')}
          fadeBackground={colors.pageBackground}
        />
      ) : (
        <Loading />
      )}
    </Screen>
  )
}
