import { type Ref, useImperativeHandle, useRef, useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Dialog } from '@/kit/overlays/Dialog'
import { PickerAction, PickerBar } from '@/kit/overlays/PickerBar'
import { WheelPicker } from '@/kit/pickers/WheelPicker'
import { createStyles } from '@/theme/styles'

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
  const styles = useStyles()
  const t = useText()
  const [visible, setVisible] = useState(false)
  const [year, setYear] = useState(FIRST_YEAR)
  const answer = useRef<() => void>(undefined)
  useImperativeHandle(
    ref,
    () => ({
      show(start) {
        answer.current = undefined
        setYear(start)
        setVisible(true)
      },
    }),
    [],
  )
  const years = new Date().getFullYear() + YEARS_AHEAD - FIRST_YEAR + 1
  const closeWith = (work?: () => void) => {
    answer.current = work
    setVisible(false)
  }
  return (
    <Dialog
      bottom
      visible={visible}
      // Another year is much to draw, so it waits until the sheet has gone.
      onDismiss={() => {
        setVisible(false)
        answer.current?.()
        answer.current = undefined
      }}
      accessibilityLabel={t('record_filter_pick_year')}
      testID="year-picker"
    >
      <PickerBar centered>
        <PickerAction secondary onPress={() => closeWith()} testID="year-cancel">
          {t('cancel')}
        </PickerAction>
        <PickerAction onPress={() => closeWith(onToday)} testID="year-today">
          {t('calendar_back_today')}
        </PickerAction>
        <PickerAction
          primary
          onPress={() => {
            onPick(year)
            closeWith(() => onConfirm(year))
          }}
          testID="year-confirm"
        >
          {t('confirm')}
        </PickerAction>
      </PickerBar>
      <View style={styles.wheel}>
        <WheelPicker
          options={Array.from({ length: years }, (_, i) => ({
            value: FIRST_YEAR + i,
            label: String(FIRST_YEAR + i),
          }))}
          value={year}
          onChange={setYear}
          accessibilityLabel={t('record_filter_pick_year')}
          testID="year-wheel"
        />
      </View>
    </Dialog>
  )
}

const useStyles = createStyles(() => ({
  wheel: { flexDirection: 'row', paddingHorizontal: 16 },
}))
