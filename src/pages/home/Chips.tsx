/*
 * Draws a row of chips from plain data and reports each press by the key of the chip. It keeps no
 * state: the highlight follows chosen, so it moves only when the caller answers onChoose with a
 * new value.
 */
import { Press } from '@/kit/Press'
import { Strip } from '@/kit/Strip'
import { Text } from '@/kit/Text'
import { pressed } from '@/platform/spoken'
import { createStyles } from '@/theme/styles'

export interface Chip<K extends string = string> {
  key: K
  text: string
}

interface Props<K extends string> {
  chips: readonly Chip<K>[]
  /**
   * With null no chip is highlighted.
   */
  chosen: K | null
  /**
   * Also called for the chip that is already chosen, which lets a caller treat a second press as
   * taking the choice back.
   */
  onChoose: (key: K) => void
  testID: string
}

/** Choices in one line that scrolls sideways, of which one at most is chosen. */
export function Chips<K extends string>({ chips, chosen, onChoose, testID }: Props<K>) {
  const styles = useStyles()
  return (
    <Strip style={styles.line} contentContainerStyle={styles.chips} testID={testID}>
      {chips.map(({ key, text }) => (
        <Press
          key={key}
          style={[styles.chip, key === chosen && styles.chosen]}
          onPress={() => onChoose(key)}
          hitSlop={HIT_SLOP}
          {...pressed(key === chosen)}
          testID={`${testID}-${key}`}
        >
          <Text style={[styles.text, key === chosen && styles.chosenText]} numberOfLines={1}>
            {text}
          </Text>
        </Press>
      ))}
    </Strip>
  )
}

/**
 * Added to the minimum height of 32, this makes the touch area 44 high.
 */
const HIT_SLOP = { top: 6, bottom: 6 }

const useStyles = createStyles(({ colors, fonts, dark }) => ({
  line: { flexGrow: 0, flexShrink: 0 },
  chips: { alignItems: 'center', gap: 4, paddingHorizontal: 6, paddingVertical: 4 },
  chip: {
    minHeight: 32,
    maxWidth: 180,
    justifyContent: 'center',
    paddingHorizontal: 10,
    borderRadius: 16,
  },
  chosen: { backgroundColor: dark ? '#2A2A2A' : '#f2f2ee' },
  text: { ...fonts.subtitle, color: colors.quietText },
  chosenText: { color: colors.activeColor },
}))
