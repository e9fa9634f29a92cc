/*
 * Edits one date with wheels and passes each turn to the parent at once, so there is no separate
 * step to confirm. The shown day is local state, since the parent's value may be empty or no date
 * at all.
 */
import { useState } from 'react'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { DateWheels } from '@/kit/pickers/DateWheels'
import { DateFormatter, isCalendarDay } from '@/utils/dates'
import { EntrySheet, type SheetFrame } from './EntrySheet'

interface Props extends SheetFrame {
  title: string
  /** "YYYY-MM-DD", another text, or empty. */
  value: string
  apply: (date: string) => void
}

const FIRST_YEAR = 1000
const LAST_YEAR = 2200

/**
 * Gives null for text of another form, where the missing match leaves year undefined. Months count
 * from zero in Date, hence month - 1.
 */
function dayOf(text: string): Date | null {
  const [year, month, day] = (/^(\d{4})-(\d{2})-(\d{2})$/.exec(text)?.slice(1) ?? []).map(Number)
  return year && isCalendarDay(year, month, day) ? new Date(year, month - 1, day) : null
}

/** Only a turn of the wheels sets a date; opening the sheet does not. */
export function DateSheet({ value, apply, ...frame }: Props) {
  const t = useText()
  const [shown, setShown] = useState(() => dayOf(value) ?? new Date())
  // Widens the range when the date lies outside it: for the year 850 the wheels begin at 850
  // instead of 1000.
  const year = shown.getFullYear()

  const turn = (date: Date) => {
    setShown(date)
    apply(DateFormatter(date))
  }
  const clear = () => {
    apply('')
    frame.close()
  }
  return (
    <EntrySheet
      {...frame}
      compact
      trailing={
        value !== '' && (
          <Button
            kind="plain"
            title={t('entry_clear_date')}
            onPress={clear}
            testID="entry-date-clear"
          />
        )
      }
    >
      <DateWheels
        value={shown}
        onChange={turn}
        first={new Date(Math.min(FIRST_YEAR, year), 0, 1)}
        last={new Date(Math.max(LAST_YEAR, year), 11, 31)}
      />
    </EntrySheet>
  )
}
