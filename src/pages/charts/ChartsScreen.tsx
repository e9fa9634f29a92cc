/*
 * Shows the charts of a year or of a month, with the controls for both in the header. Mode, period
 * and trend choice are held here because the page of the other mode is unmounted on a switch and
 * would lose them. `period` carries a year and a month in either mode, and the title, the pages
 * and the sharing take the parts they need. Until the mode is known there is neither a page nor a
 * switch.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Screen } from '@/kit/Screen'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { dayOfKey } from '@/utils/days'
import { navigation } from '@/utils/navigation'
import { useToday } from '@/views/calendar/useToday'
import { formatMonthTitle } from '@/views/statistics/months'
import { ModeSwitch } from './ModeSwitch'
import { MonthPage } from './MonthPage'
import { PeriodPicker } from './PeriodPicker'
import { monthOfYear, notAfter, periodOf } from './period'
import type { TrendChoice } from './Trend'
import { useChartsMode } from './useChartsMode'
import { useCountedWorks } from './useCountedWorks'
import { YearPage } from './YearPage'

/** The record in numbers: a year or a month of it. */
export function ChartsScreen() {
  const styles = useStyles()
  const t = useText()
  // Worked out on each render, so it follows the day past midnight; the states below take only its
  // first value.
  const now = periodOf(dayOfKey(useToday()))
  const [mode, setMode] = useChartsMode()
  const [period, setPeriod] = useState(now)
  const [picking, setPicking] = useState(false)
  const [trend, setTrend] = useState<TrendChoice>({ filter: 'total', year: now.year })
  // Read once: the way to the years and back needs them again.
  const [counts, setCounts] = useState(false)
  // Setting state during render makes React render again at once, and the check on `counts` keeps
  // that from looping. It is never set back, so the works stay at hand in year mode too.
  if (mode === 'month' && !counts) setCounts(true)
  const works = useCountedWorks(counts)

  const { year, month } = period
  // Also false while the mode is unknown, when the name is not shown.
  const ofMonth = mode === 'month'
  const name = ofMonth ? formatMonthTitle(year, month) : String(year)
  // A picked period goes through `notAfter` with the present one before it is kept. Sharing in
  // year mode passes no `month` key at all, since spreading false adds nothing.
  return (
    <Screen
      title={t('statistic')}
      centerComponent={
        mode ? (
          <Press
            style={styles.period}
            onPress={() => setPicking(true)}
            accessibilityLabel={`${name}, ${t(ofMonth ? 'charts_pick_month' : 'record_filter_pick_year')}`}
            testID="charts-period"
          >
            <Text style={styles.name} numberOfLines={1}>
              {name}
            </Text>
            <Icon name="chevron-down" size={22} />
          </Press>
        ) : (
          <View />
        )
      }
      rightComponent={
        <>
          {mode && (
            <ModeSwitch
              mode={mode}
              onChange={(next) => {
                // The year page does not show a month, so one is worked out from the seen year and
                // the present before the month page opens.
                if (next === 'month') setPeriod(monthOfYear(year, now))
                setMode(next)
              }}
            />
          )}
          <IconButton
            name="export-variant"
            onPress={() =>
              navigation.navigate('Share', {
                type: 'annually',
                year,
                ...(ofMonth && { month }),
              })
            }
            accessibilityLabel={t('share')}
            testID="charts-share"
          />
        </>
      }
      ground="soft"
      testID="charts"
    >
      {mode === 'year' && <YearPage year={year} trend={trend} onTrend={setTrend} />}
      {mode === 'month' && <MonthPage period={period} works={works} />}
      <PeriodPicker
        visible={picking}
        period={period}
        thisYear={now.year}
        withMonth={ofMonth}
        onPick={(picked) => setPeriod(notAfter(picked, now))}
        close={() => setPicking(false)}
      />
    </Screen>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  period: {
    alignSelf: 'flex-start',
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
  },
  name: { ...fonts.h4, fontWeight: '600', fontVariant: ['tabular-nums'] },
}))
