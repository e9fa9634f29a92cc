/*
 * Draws the wheels for a date's day and for its time without keeping the date: each turn hands a
 * new Date to `onChange`, and the wheels follow once it comes back as `value`. The day wheels take
 * their options and corrections from the date-choices functions, so a turn of the year or month
 * may move the day as well.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { builtKey, useText } from '@/i18n/i18n'
import { createStyles } from '@/theme/styles'
import { changeDate, dateChoices, defaultRange } from './date-choices'
import { WheelPicker } from './WheelPicker'

interface TimeWheelsProps {
  value: Date
  onChange: (value: Date) => void
}

interface DateWheelsProps extends TimeWheelsProps {
  /** The days that can be chosen: from 1900 to ten years ahead by default. */
  first?: Date
  last?: Date
}

/** Wheels for year, month and day; the time of day stays as it is. */
export function DateWheels({ value, onChange, first, last }: DateWheelsProps) {
  const styles = useStyles()
  const t = useText()
  // Kept from the first render, so that the range stays the same while the wheels are mounted.
  const [whole] = useState(() => defaultRange())
  // Each end falls back by itself: with only `last` given, the years still begin at 1900.
  const range = { first: first ?? whole.first, last: last ?? whole.last }
  // The options depend on the date as well as on the range. For 25 November 2024 in a range from
  // 20 November 2024 to 10 February 2025, the months are 11 and 12 and the days 20 to 30. Months
  // count from 1 here, unlike those of `getMonth`.
  const { years, months, days } = dateChoices(value, range)
  return (
    <View style={styles.wheels}>
      <WheelPicker
        options={years.map((n) => ({ value: n, label: t('date_picker_year_value', { year: n }) }))}
        value={value.getFullYear()}
        onChange={(year) => onChange(changeDate(value, { year }, range))}
        accessibilityLabel={t('statistic_mode_year')}
        testID="wheel-year"
      />
      <WheelPicker
        options={months.map((n) => ({
          value: n,
          label: t('statistic_heatmap_month', { month: n, monthShort: t(builtKey(`month_${n}`)) }),
        }))}
        value={value.getMonth() + 1}
        onChange={(month) => onChange(changeDate(value, { month }, range))}
        accessibilityLabel={t('statistic_mode_month')}
        testID="wheel-month"
      />
      <WheelPicker
        options={days.map((n) => ({ value: n, label: t('date_picker_day_value', { day: n }) }))}
        value={value.getDate()}
        onChange={(day) => onChange(changeDate(value, { day }, range))}
        accessibilityLabel={t('date_picker_day')}
        testID="wheel-day"
      />
    </View>
  )
}

const twoDigits = (count: number) =>
  Array.from({ length: count }, (_, n) => ({ value: n, label: String(n).padStart(2, '0') }))
/**
 * Built once for all wheels, as the hours and minutes on offer do not depend on the date.
 */
const HOURS = twoDigits(24)
const MINUTES = twoDigits(60)

/** Wheels for the time of day, in 24 hours. */
export function TimeWheels({ value, onChange }: TimeWheelsProps) {
  const styles = useStyles()
  const t = useText()
  const change = (hours: number, minutes: number) => {
    // A copy, because `setHours` changes a Date in place: the owner's value would change under it,
    // and React would see the same object and skip the render.
    const moved = new Date(value)
    // Seconds and milliseconds are left alone: 08:15:42 turned to minute 30 becomes 08:30:42.
    moved.setHours(hours, minutes)
    onChange(moved)
  }
  return (
    <View style={styles.wheels}>
      <WheelPicker
        options={HOURS}
        value={value.getHours()}
        onChange={(hours) => change(hours, value.getMinutes())}
        accessibilityLabel={t('date_picker_hour')}
        testID="wheel-hour"
      />
      <WheelPicker
        options={MINUTES}
        value={value.getMinutes()}
        onChange={(minutes) => change(value.getHours(), minutes)}
        accessibilityLabel={t('date_picker_minute')}
        testID="wheel-minute"
      />
    </View>
  )
}

const useStyles = createStyles(() => ({
  wheels: { flexDirection: 'row', gap: 4, paddingHorizontal: 16 },
}))
