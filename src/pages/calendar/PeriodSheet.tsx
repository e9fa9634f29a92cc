/*
 * Shows the rows of a period in a bottom sheet: a spinner while they are undefined, the given text
 * when there are none, otherwise a list of entries. The rows are all in memory already; paging
 * only limits how many of them are handed to the list, which grows as its end is reached.
 */
import { useState } from 'react'
import { FlatList, useWindowDimensions, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { useSheetEnd } from '@/kit/overlays/SheetScrollView'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { type Period, type PeriodRow, periodName } from '@/views/calendar/period'
import { PeriodEntry } from './PeriodEntry'

interface PeriodSheetProps {
  period?: Period
  /** Undefined while they are being read. */
  rows?: readonly PeriodRow[]
  /** Stands there when there are none. */
  emptyText: string
  visible: boolean
  close: () => void
}

const PAGE = 10

/** What happened on a day or in a week. */
export function PeriodSheet({ period, rows, emptyText, visible, close }: PeriodSheetProps) {
  const { height } = useWindowDimensions()
  // The sheet takes at most three quarters of the window, 600 of 800. The period's start is the
  // key of the rows, so another start mounts them anew and the page count begins at 1 again.
  return (
    <BottomSheet
      visible={visible}
      close={close}
      title={period && periodName(period)}
      containerStyle={{ maxHeight: height * 0.75 }}
      testID="period-sheet"
    >
      {rows ? (
        <Rows key={period?.start.getTime()} rows={rows} emptyText={emptyText} />
      ) : (
        <Waiting />
      )}
    </BottomSheet>
  )
}

function Waiting() {
  const styles = useStyles()
  return (
    <View style={styles.place}>
      <Spinner />
    </View>
  )
}

function Rows({ rows, emptyText }: Required<Pick<PeriodSheetProps, 'rows' | 'emptyText'>>) {
  const styles = useStyles()
  const t = useText()
  const end = useSheetEnd()
  const [pages, setPages] = useState(1)
  const shown = rows.slice(0, pages * PAGE)
  // A full last page means that there may be more. 23 rows are shown as 10, 20 and 23, and the
  // footer goes at 23 because that is not 30; with exactly 20 it stays until one more reach of the
  // end makes the count 3.
  const mayHaveMore = shown.length === pages * PAGE
  // The hooks stand above this return because they have to run in the same order whether or not
  // there are rows.
  if (rows.length === 0) {
    return (
      <View style={styles.place}>
        <Text style={styles.quiet} testID="period-empty">
          {emptyText}
        </Text>
      </View>
    )
  }
  return (
    <FlatList
      data={shown}
      // One work may have several steps of one second.
      keyExtractor={({ id, ts }, index) => `${id}_${ts}_${index}`}
      renderItem={({ item }) => <PeriodEntry row={item} />}
      onEndReached={() => mayHaveMore && setPages(pages + 1)}
      onEndReachedThreshold={0.1}
      ListFooterComponent={
        mayHaveMore ? (
          <View style={styles.foot}>
            <Spinner size="small" />
            <Text style={styles.quiet}>{t('loading')}</Text>
          </View>
        ) : null
      }
      style={end.list}
      contentContainerStyle={[styles.content, end.content]}
      testID="period-list"
    />
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  place: { minHeight: 180, alignItems: 'center', justifyContent: 'center' },
  quiet: { ...fonts.subtitle, color: colors.quietText },
  content: { gap: 18, paddingHorizontal: 16, paddingTop: 4 },
  foot: { flexDirection: 'row', justifyContent: 'center', gap: 8, paddingVertical: 8 },
}))
