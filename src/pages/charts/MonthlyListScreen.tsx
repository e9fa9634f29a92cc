import { useMemo } from 'react'
import { View } from 'react-native'
import { sectionItem } from '@/db/sections'
import { builtKey, useText } from '@/i18n/i18n'
import { CommonHeader } from '@/kit/CommonHeader'
import { Loading } from '@/kit/Loading'
import { useParams } from '@/kit/useParams'
import { createStyles, useTheme } from '@/theme/styles'
import { passesOf } from '@/utils/rounds'
import { RecordView } from '@/views/records/RecordView'
import { countedWork } from '@/views/statistics/counted-work'
import { getMonthlyList } from '@/views/statistics/month-figures'
import { formatMonthTitle } from '@/views/statistics/months'
import { useRows } from '@/views/useRows'
import { mayBeInMonth } from './month-query'

/** The works behind one of a month's figures. */
export function MonthlyListScreen() {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const { year, month, kind, mode } = useParams('MonthlyList')
  const records = useRows('user_items', mayBeInMonth(year, month, kind), `${kind}/${year}/${month}`)
  const sections = useMemo(() => {
    const works = records?.map((record) => ({ ...countedWork(record.row), record })) ?? []
    const data = getMonthlyList(works, year, month, kind, mode).flatMap(
      ({ item, shua }) => passesOf(sectionItem(item.record))[shua] ?? [],
    )
    return data.length > 0 ? [{ title: '', data }] : []
  }, [records, year, month, kind, mode])
  const title = formatMonthTitle(year, month)
  return (
    <View style={styles.page} testID="monthly-list">
      <CommonHeader
        title={mode ? `${title} · ${t(builtKey(`tab_${mode}`))}` : title}
        placement="center"
      />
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
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.pageBackground },
}))
