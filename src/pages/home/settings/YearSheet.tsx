import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { AnswerBar } from '@/kit/overlays/AnswerBar'
import { Dialog } from '@/kit/overlays/Dialog'
import { WheelPicker } from '@/kit/pickers/WheelPicker'
import { createStyles } from '@/theme/styles'

interface Props {
  visible: boolean
  close: () => void
  years: readonly number[]
  /** Where the wheel begins. */
  start: number
  onConfirm: (year: number) => void
}

/** A wheel of years; where it was left it stands when the sheet opens again. */
export function YearSheet({ visible, close, years, start, onConfirm }: Props) {
  const styles = useStyles()
  const t = useText()
  const [year, setYear] = useState(start)
  const confirm = () => {
    close()
    onConfirm(year)
  }
  return (
    <Dialog
      bottom
      visible={visible}
      onDismiss={close}
      accessibilityLabel={t('record_filter_pick_year')}
      testID="filter-years"
    >
      <AnswerBar cancel={close} confirm={confirm} testID="picker" />
      <View style={styles.wheel}>
        <WheelPicker
          options={years.map((value) => ({ value, label: String(value) }))}
          value={year}
          onChange={setYear}
          accessibilityLabel={t('record_filter_year')}
          testID="wheel-year"
        />
      </View>
    </Dialog>
  )
}

const useStyles = createStyles(() => ({
  wheel: { flexDirection: 'row', paddingHorizontal: 16 },
}))
