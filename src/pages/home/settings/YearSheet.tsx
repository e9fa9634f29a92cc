/*
 * Offers years on a wheel in a sheet and reports the confirmed one. The position of the wheel is
 * kept here, outside the sheet's own value.
 */
import { useState } from 'react'
import { useText } from '@/i18n/i18n'
import { WheelPicker } from '@/kit/pickers/WheelPicker'
import { WheelSheet } from '@/kit/pickers/WheelSheet'

interface Props {
  visible: boolean
  close: () => void
  years: readonly number[]
  /** Where the wheel begins. */
  start: number
  onConfirm: (year: number) => void
}

/** A wheel of years; where it was left it stands when the sheet opens again. */
export function YearSheet({ years, start, ...sheet }: Props) {
  const t = useText()
  // Takes start on the first render only; a different start later does not move the wheel.
  const [left, setLeft] = useState(start)
  return (
    <WheelSheet
      {...sheet}
      start={left}
      accessibilityLabel={t('record_filter_pick_year')}
      testID="filter-years"
    >
      {(year, change) => (
        <WheelPicker
          options={years.map((value) => ({ value, label: String(value) }))}
          value={year}
          onChange={(next) => {
            // The sheet must learn of the year as well as this component: the first call updates
            // the value the wheel shows, the second where the next opening begins.
            change(next)
            setLeft(next)
          }}
          accessibilityLabel={t('record_filter_year')}
          testID="wheel-year"
        />
      )}
    </WheelSheet>
  )
}
