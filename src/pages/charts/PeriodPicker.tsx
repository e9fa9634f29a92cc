/*
 * Puts a year wheel, and if wanted a month wheel, into a confirmable sheet. The sheet starts from
 * the given period and hands its draft to the wheels; each wheel replaces its own field and copies
 * the other, so turning one doesn't reset the other.
 */
import { builtKey, useText } from '@/i18n/i18n'
import { WheelPicker } from '@/kit/pickers/WheelPicker'
import { WheelSheet } from '@/kit/pickers/WheelSheet'
import type { Period } from './period'

interface Props {
  visible: boolean
  close: () => void
  /** Where the wheels stand at first. */
  period: Period
  /** The last year that can be chosen. */
  thisYear: number
  /**
   * Without the month wheel the draft keeps the month it started with, so a change of year still
   * yields a full period.
   */
  withMonth: boolean
  onPick: (period: Period) => void
}

/**
 * Counted back from thisYear, which is included: 2024 offers 2024 down to 2005.
 */
const YEARS = 20

/** A sheet in which one picks a year, or a month of it. */
export function PeriodPicker({ period, thisYear, withMonth, onPick, ...sheet }: Props) {
  const t = useText()
  return (
    <WheelSheet
      {...sheet}
      start={period}
      onConfirm={onPick}
      accessibilityLabel={t(withMonth ? 'charts_pick_month' : 'record_filter_pick_year')}
      testID="period-picker"
    >
      {({ year, month }, change) => (
        <>
          <WheelPicker
            options={Array.from({ length: YEARS }, (_, i) => ({
              value: thisYear - i,
              label: String(thisYear - i),
            }))}
            value={year}
            onChange={(year) => change((now) => ({ ...now, year }))}
            accessibilityLabel={t('record_filter_pick_year')}
            testID="period-year"
          />
          {withMonth && (
            <WheelPicker
              options={Array.from({ length: 12 }, (_, i) => ({
                value: i + 1,
                label: t(builtKey(`month_${i + 1}`)),
              }))}
              value={month}
              onChange={(month) => change((now) => ({ ...now, month }))}
              accessibilityLabel={t('charts_pick_month')}
              testID="period-month"
            />
          )}
        </>
      )}
    </WheelSheet>
  )
}
