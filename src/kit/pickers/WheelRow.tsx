import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { ROW_HEIGHT } from './wheel'

/** Free room beside a label. */
const PADDING = 4

interface WheelRowProps {
  row: number
  label: string
  /** The width of the wheel. */
  width: number
  /** How far the wheel has turned. */
  offset: SharedValue<number>
}

/** From the best to the last resort: a font, and in how many lines. */
const SIZES = [
  ['h4', 1],
  ['subtitle', 1],
  ['body', 1],
  ['body', 2],
  ['content', 2],
] as const

/** Two Latin letters are about as wide as one Chinese character. */
const widthOf = (label: string): number => label.replace(/[ -~]{2}/g, '-').length

/** One option of a wheel, paler and smaller the farther it is from the middle. */
export function WheelRow({ row, label, width, offset }: WheelRowProps) {
  const styles = useStyles()
  const { fonts } = useTheme()
  const look = useAnimatedStyle(() => {
    const away = Math.min(3, Math.abs(offset.get() / ROW_HEIGHT - row))
    return {
      // Paler than this, the neighbours would be hard to read.
      opacity: Math.max(0.62, 1 - 0.38 * away),
      transform: [{ scale: 1 - 0.08 * away }],
    }
  })
  const room = width - 2 * PADDING
  const fits = ([font, lines]: (typeof SIZES)[number]) =>
    Math.floor(room / (fonts[font].fontSize ?? 1)) * lines >= widthOf(label)
  const [size] = SIZES.find(fits) ?? SIZES[4]
  return (
    <Animated.View style={[styles.row, { top: row * ROW_HEIGHT }, look]} pointerEvents="none">
      <Text style={[fonts[size], styles.label]} numberOfLines={2}>
        {label}
      </Text>
    </Animated.View>
  )
}

const useStyles = createStyles(() => ({
  row: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: ROW_HEIGHT,
    justifyContent: 'center',
    paddingHorizontal: PADDING,
  },
  label: { textAlign: 'center' },
}))
