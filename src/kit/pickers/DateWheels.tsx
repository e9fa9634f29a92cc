import { useState } from 'react'
import { View } from 'react-native'
import { builtKey, useText } from '@/i18n/i18n'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { createStyles } from '@/theme/styles'
import { changeDate, dateChoices, defaultRange } from './date-choices'
import { WheelPicker } from './WheelPicker'

const YEAR: Words = { en: 'Year', zh_cn: '年', zh_tw: '年' }
const MONTH: Words = { en: 'Month', zh_cn: '月', zh_tw: '月' }
const DAY: Words = { en: 'Day', zh_cn: '日', zh_tw: '日' }
const HOUR: Words = { en: 'Hour', zh_cn: '时', zh_tw: '時' }
const MINUTE: Words = { en: 'Minute', zh_cn: '分', zh_tw: '分' }

/** Chinese names the unit behind the number. */
const counted = (n: number, unit: Words, en = String(n)): Words => ({
  en,
  zh_cn: n + unit.zh_cn,
  zh_tw: n + unit.zh_tw,
})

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
  const say = useOwnWords()
  const [whole] = useState(() => defaultRange())
  const range = { first: first ?? whole.first, last: last ?? whole.last }
  const { years, months, days } = dateChoices(value, range)
  return (
    <View style={styles.wheels}>
      <WheelPicker
        options={years.map((n) => ({ value: n, label: say(counted(n, YEAR)) }))}
        value={value.getFullYear()}
        onChange={(year) => onChange(changeDate(value, { year }, range))}
        accessibilityLabel={say(YEAR)}
        testID="wheel-year"
      />
      <WheelPicker
        options={months.map((n) => ({
          value: n,
          label: say(counted(n, MONTH, t(builtKey(`month_${n}`)))),
        }))}
        value={value.getMonth() + 1}
        onChange={(month) => onChange(changeDate(value, { month }, range))}
        accessibilityLabel={say(MONTH)}
        testID="wheel-month"
      />
      <WheelPicker
        options={days.map((n) => ({ value: n, label: say(counted(n, DAY)) }))}
        value={value.getDate()}
        onChange={(day) => onChange(changeDate(value, { day }, range))}
        accessibilityLabel={say(DAY)}
        testID="wheel-day"
      />
    </View>
  )
}

const twoDigits = (count: number) =>
  Array.from({ length: count }, (_, n) => ({ value: n, label: String(n).padStart(2, '0') }))
const HOURS = twoDigits(24)
const MINUTES = twoDigits(60)

/** Wheels for the time of day, in 24 hours. */
export function TimeWheels({ value, onChange }: TimeWheelsProps) {
  const styles = useStyles()
  const say = useOwnWords()
  const change = (hours: number, minutes: number) => {
    const moved = new Date(value)
    moved.setHours(hours, minutes)
    onChange(moved)
  }
  return (
    <View style={styles.wheels}>
      <WheelPicker
        options={HOURS}
        value={value.getHours()}
        onChange={(hours) => change(hours, value.getMinutes())}
        accessibilityLabel={say(HOUR)}
        testID="wheel-hour"
      />
      <WheelPicker
        options={MINUTES}
        value={value.getMinutes()}
        onChange={(minutes) => change(value.getHours(), minutes)}
        accessibilityLabel={say(MINUTE)}
        testID="wheel-minute"
      />
    </View>
  )
}

const useStyles = createStyles(() => ({
  wheels: { flexDirection: 'row', gap: 4, paddingHorizontal: 16 },
}))
