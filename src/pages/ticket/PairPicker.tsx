import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Dialog } from '@/kit/overlays/Dialog'
import { PickerAction, PickerBar } from '@/kit/overlays/PickerBar'
import { WheelPicker } from '@/kit/pickers/WheelPicker'
import { createStyles } from '@/theme/styles'
import { type Option, placeOnWheel } from './wheel-options'

interface Wheel {
  name: string
  options: readonly Option[]
  /** Where it opens; what the options lack is offered before them. */
  value: string
}

interface Props {
  title: string
  wheels: readonly [Wheel, Wheel]
  onPick: (first: string, second: string) => void
  onClose: () => void
}

/** A sheet with two wheels that answer together. */
export function PairPicker({ visible, onClose, ...choice }: Props & { visible: boolean }) {
  return (
    <Dialog
      bottom
      visible={visible}
      onDismiss={onClose}
      accessibilityLabel={choice.title}
      testID="pair-picker"
    >
      <Wheels {...choice} onClose={onClose} />
    </Dialog>
  )
}

function Wheels({ wheels, onPick, onClose }: Props) {
  const styles = useStyles()
  const t = useText()
  // What is offered stays while the wheels turn.
  const [offered] = useState(() => wheels.map(({ options, value }) => placeOnWheel(options, value)))
  const [first, setFirst] = useState(offered[0]?.value ?? '')
  const [second, setSecond] = useState(offered[1]?.value ?? '')
  const turned = [
    [first, setFirst],
    [second, setSecond],
  ] as const
  return (
    <>
      <PickerBar>
        <PickerAction secondary onPress={onClose} testID="pair-cancel">
          {t('cancel')}
        </PickerAction>
        <PickerAction
          primary
          onPress={() => {
            onPick(first, second)
            onClose()
          }}
          testID="pair-confirm"
        >
          {t('confirm')}
        </PickerAction>
      </PickerBar>
      <View style={styles.wheels}>
        {turned.map(([value, setValue], index) => (
          <WheelPicker
            key={index}
            options={offered[index]?.options ?? []}
            value={value}
            onChange={setValue}
            accessibilityLabel={wheels[index]?.name ?? ''}
            testID={`pair-wheel-${index}`}
          />
        ))}
      </View>
    </>
  )
}

const useStyles = createStyles(() => ({
  wheels: { flexDirection: 'row', gap: 8, paddingHorizontal: 16 },
}))
