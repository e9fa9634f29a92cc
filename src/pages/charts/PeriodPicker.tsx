import { useState } from 'react'
import { View } from 'react-native'
import { builtKey, useText } from '@/i18n/i18n'
import { Dialog } from '@/kit/overlays/Dialog'
import { PickerAction, PickerBar } from '@/kit/overlays/PickerBar'
import { WheelPicker } from '@/kit/pickers/WheelPicker'
import { createStyles } from '@/theme/styles'
import type { Period } from './period'

interface Props {
  visible: boolean
  /** Where the wheels stand at first. */
  period: Period
  /** The last year that can be chosen. */
  thisYear: number
  withMonth: boolean
  onPick: (period: Period) => void
  onClose: () => void
}

/** A sheet in which one picks a year, or a month of it. */
export function PeriodPicker({ visible, onClose, ...choice }: Props) {
  const t = useText()
  return (
    <Dialog
      bottom
      visible={visible}
      onDismiss={onClose}
      accessibilityLabel={t(choice.withMonth ? 'charts_pick_month' : 'record_filter_pick_year')}
      testID="period-picker"
    >
      <Wheels {...choice} onClose={onClose} />
    </Dialog>
  )
}

const YEARS = 20

function Wheels({ period, thisYear, withMonth, onPick, onClose }: Omit<Props, 'visible'>) {
  const styles = useStyles()
  const t = useText()
  const [year, setYear] = useState(period.year)
  const [month, setMonth] = useState(period.month)
  return (
    <>
      <PickerBar>
        <PickerAction secondary onPress={onClose} testID="period-cancel">
          {t('cancel')}
        </PickerAction>
        <PickerAction
          primary
          onPress={() => {
            onPick({ year, month })
            onClose()
          }}
          testID="period-confirm"
        >
          {t('confirm')}
        </PickerAction>
      </PickerBar>
      <View style={styles.wheels}>
        <WheelPicker
          options={Array.from({ length: YEARS }, (_, i) => ({
            value: thisYear - i,
            label: String(thisYear - i),
          }))}
          value={year}
          onChange={setYear}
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
            onChange={setMonth}
            accessibilityLabel={t('charts_pick_month')}
            testID="period-month"
          />
        )}
      </View>
    </>
  )
}

const useStyles = createStyles(() => ({
  wheels: { flexDirection: 'row', paddingHorizontal: 16 },
}))
