import { WheelPicker } from '@/kit/pickers/WheelPicker'
import { WheelSheet } from '@/kit/pickers/WheelSheet'
import { type Option, placeOnWheel } from './wheel-options'

interface Wheel {
  name: string
  options: readonly Option[]
  /** Where it opens; what the options lack is offered before them. */
  value: string
}

interface Props {
  visible: boolean
  close: () => void
  title: string
  wheels: readonly [Wheel, Wheel]
  onPick: (first: string, second: string) => void
}

/** A sheet with two wheels that answer together. */
export function PairPicker({ title, wheels: [first, second], onPick, ...sheet }: Props) {
  return (
    <WheelSheet
      {...sheet}
      // What is offered stays while the wheels turn.
      start={{
        first: placeOnWheel(first.options, first.value),
        second: placeOnWheel(second.options, second.value),
      }}
      onConfirm={(chosen) => onPick(chosen.first.value, chosen.second.value)}
      accessibilityLabel={title}
      testID="pair-picker"
    >
      {(chosen, change) => (
        <>
          <WheelPicker
            {...chosen.first}
            onChange={(value) => change((now) => ({ ...now, first: { ...now.first, value } }))}
            accessibilityLabel={first.name}
            testID="pair-wheel-0"
          />
          <WheelPicker
            {...chosen.second}
            onChange={(value) => change((now) => ({ ...now, second: { ...now.second, value } }))}
            accessibilityLabel={second.name}
            testID="pair-wheel-1"
          />
        </>
      )}
    </WheelSheet>
  )
}
