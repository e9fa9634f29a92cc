/*
 * Shows a name and the current value above a slider whose track is a colour gradient. The value
 * belongs to the owner: it comes in as a prop, and changes go out through `onChange`.
 */
import { View } from 'react-native'
import { Gradient } from '@/kit/Gradient'
import { Slider } from '@/kit/Slider'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'

interface Props {
  label: string
  unit: string
  value: number
  max: number
  /**
   * Not unpacked below: it reaches the slider among the remaining props, as `testID` does.
   */
  onChange: (value: number) => void
  /** The track's colours from 0 to the greatest value. */
  track: readonly string[]
  /** The knob's. */
  color: string
  testID: string
}

/** A slider over a colour gradient, from 0 to `max` in whole steps. */
export function ColorSlider({ label, unit, value, max, track, color, ...props }: Props) {
  const styles = useStyles()
  // Rounded for the text alone: 33.6 reads as 34, while the slider itself still gets 33.6.
  const shown = Math.round(value)
  return (
    <View>
      <View style={styles.names}>
        <Text style={styles.name}>{label}</Text>
        <Text style={styles.name}>
          {shown}
          {unit}
        </Text>
      </View>
      <Slider
        {...props}
        label={label}
        text={shown + unit}
        value={value}
        max={max}
        swipe={max / 20}
        knobStyle={{ backgroundColor: color }}
      >
        <Gradient colors={track} style={styles.track} />
      </Slider>
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  names: { flexDirection: 'row', justifyContent: 'space-between' },
  name: { ...fonts.body, color: colors.quietText },
  track: {
    height: 16,
    borderRadius: 8,
    borderWidth: 1,
    borderColor: colors.entryLine,
  },
}))
