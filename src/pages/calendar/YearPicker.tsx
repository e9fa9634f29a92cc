/*
 * Lets the user choose a year on a wheel in a sheet that the owner opens through the ref.
 * Confirming reports the year at once through onPick, but the change itself, or the return to
 * today, is stored in a ref and run by the sheet's close handler. Closing without a choice stores
 * nothing and so changes nothing.
 */
import { type Ref, useImperativeHandle, useRef, useState } from 'react'
import { useText } from '@/i18n/i18n'
import { useCloseDialog } from '@/kit/overlays/Dialog'
import { PickerAction } from '@/kit/overlays/PickerBar'
import { WheelPicker } from '@/kit/pickers/WheelPicker'
import { WheelSheet } from '@/kit/pickers/WheelSheet'

export interface YearPickerHandle {
  show(year: number): void
}

interface YearPickerProps {
  /** Told at once, so that the year can be read while the sheet closes. */
  onPick: (year: number) => void
  onConfirm: (year: number) => void
  onToday: () => void
  ref?: Ref<YearPickerHandle>
}

const FIRST_YEAR = 2000
const YEARS_AHEAD = 5

/** A sheet in which one picks a year or goes back to today. */
export function YearPicker({ onPick, onConfirm, onToday, ref }: YearPickerProps) {
  const t = useText()
  // Both the year at which the wheel starts and the sign that the sheet is open; undefined means
  // closed.
  const [start, setStart] = useState<number>()
  /** Another year is much to draw, so it waits until the sheet has gone. */
  const answer = useRef<() => void>(undefined)
  useImperativeHandle(ref, () => ({ show: setStart }), [])
  // Both ends count, hence the 1: in 2025 it is 2025 + 5 - 2000 + 1 = 31, for 2000 to 2030.
  const years = new Date().getFullYear() + YEARS_AHEAD - FIRST_YEAR + 1
  return (
    <WheelSheet
      visible={start !== undefined}
      close={() => {
        setStart(undefined)
        answer.current?.()
        // Cleared after use, or dismissing the sheet next time would repeat the old answer.
        answer.current = undefined
      }}
      start={start ?? FIRST_YEAR}
      onConfirm={(year) => {
        onPick(year)
        answer.current = () => onConfirm(year)
      }}
      middle={
        <TodayAction
          onPress={() => {
            answer.current = onToday
          }}
        />
      }
      accessibilityLabel={t('record_filter_pick_year')}
      testID="year-picker"
    >
      {(year, change) => (
        <WheelPicker
          options={Array.from({ length: years }, (_, i) => ({
            value: FIRST_YEAR + i,
            label: String(FIRST_YEAR + i),
          }))}
          value={year}
          onChange={change}
          accessibilityLabel={t('record_filter_pick_year')}
          testID="year-wheel"
        />
      )}
    </WheelSheet>
  )
}

/**
 * A component of its own, so that useCloseDialog is called from inside the sheet that it has to
 * close.
 */
function TodayAction({ onPress }: { onPress: () => void }) {
  const t = useText()
  const close = useCloseDialog()
  return (
    <PickerAction
      onPress={() => {
        // This order relies on the sheet calling its close handler later, when onPress has already
        // stored the answer.
        close()
        onPress()
      }}
      testID="year-picker-today"
    >
      {t('calendar_back_today')}
    </PickerAction>
  )
}
