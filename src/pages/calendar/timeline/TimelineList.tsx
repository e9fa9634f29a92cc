import { FlashList, type FlashListRef } from '@shopify/flash-list'
import { useAtomValue } from 'jotai'
import { useMemo, useRef } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { SteadyCell } from '@/kit/lists/SteadyCell'
import { useListTop } from '@/kit/lists/useListTop'
import { useReadingOrder } from '@/kit/lists/useReadingOrder'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { userSettingAtom } from '@/state/user-setting'
import { scale } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'
import type { ItemType } from '@/types/item'
import { getCalendarViewMode } from '@/views/calendar/view-modes'
import { EventRow } from './EventRow'
import { PeriodHeader } from './PeriodHeader'
import type { TimelineRow } from './timeline-rows'
import { useTimelineRows } from './useTimelineRows'

export interface TimelineListProps {
  uid: string
  /** Inside the Calendar tab, which has a button over the headers. */
  embedded: boolean
  /** Out of sight nothing is read. */
  inSight: boolean
  /** The item types to show; absent for all. */
  selectedTypes?: readonly ItemType[]
  /** Clear room under the last row. */
  bottomInset?: number
}

/** Room for what floats over the end of the list. */
const FOOT = 70

/** A screenful at once; by itself the list would begin with two rows and measure after each few. */
const FIRST_DRAW = { initialDrawBatchSize: 16 }

const drawnSticky = (target: string): boolean => target === 'StickyHeader'

export function TimelineList({
  uid,
  embedded,
  inSight,
  selectedTypes,
  bottomInset,
}: TimelineListProps) {
  const styles = useStyles()
  const theme = useTheme()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const setting = useAtomValue(userSettingAtom)
  const { rows, rowTypes, showMore } = useTimelineRows({
    uid,
    types: selectedTypes,
    mode: getCalendarViewMode(setting),
    firstDay: setting.weekStartDay ?? 0,
    inSight,
  })
  if (!rows) return <Spinner color={theme.colors.activeColor} style={styles.waiting} />
  if (rows.length === 0) {
    return (
      <Text style={styles.empty} testID="timeline-empty">
        {t('calendar_records_empty')}
      </Text>
    )
  }
  return (
    <Rows
      // The same place in the list of other types would be years away.
      key={rowTypes?.join()}
      rows={rows}
      showMore={showMore}
      embedded={embedded}
      foot={bottomInset ?? bottom + FOOT}
    />
  )
}

interface RowsProps {
  rows: readonly TimelineRow[]
  showMore: () => void
  embedded: boolean
  foot: number
}

function Rows({ rows, showMore, embedded, foot }: RowsProps) {
  const styles = useStyles()
  const theme = useTheme()
  const list = useRef<FlashListRef<TimelineRow>>(null)
  useReadingOrder(list)
  const top = useListTop(list)
  const headers = useMemo(
    () => rows.flatMap(({ kind }, index) => (kind === 'period' ? [index] : [])),
    [rows],
  )
  return (
    <FlashList
      ref={list}
      data={rows}
      renderItem={({ item: row, target }) => {
        if (row.kind === 'event') return <EventRow {...row} />
        if (row.kind === 'day') return <Text style={styles.day}>{row.dayLabelText}</Text>
        return <PeriodHeader {...row} embedded={embedded} copy={drawnSticky(target)} />
      }}
      keyExtractor={({ key }) => key}
      CellRendererComponent={SteadyCell}
      getItemType={({ kind }) => kind}
      stickyHeaderIndices={headers}
      // Other fonts make other heights.
      extraData={theme}
      overrideProps={FIRST_DRAW}
      {...top}
      onEndReached={showMore}
      onEndReachedThreshold={0.5}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ paddingBottom: foot }}
      testID="timeline-list"
    />
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  waiting: { marginTop: 48 },
  empty: { ...fonts.subtitle, marginTop: 48, textAlign: 'center', color: colors.quietText },
  day: {
    ...fonts.subtitle,
    paddingTop: 12,
    paddingBottom: 4,
    paddingHorizontal: scale(22),
    color: colors.quietText,
  },
}))
