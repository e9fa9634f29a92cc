/*
 * Draws labels as chips that wrap onto as many lines as they need. It serves two uses: chips to
 * choose from, where the chosen ones are filled, and chips already chosen, which carry a cross. In
 * both, a press only reports the id, and the caller decides what follows.
 */
import { View } from 'react-native'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { pressed } from '@/platform/spoken'
import { createStyles, useTheme } from '@/theme/styles'
import type { LabelRef } from '@/types/record'

interface Props {
  labels: readonly LabelRef[]
  /** Fills their chips. */
  chosen?: ReadonlySet<string>
  /** A press takes a chip away. */
  removable?: boolean
  onPress: (id: string) => void
  testID: string
}

/**
 * Removable chips pass no pressed state to `pressed`, since a press takes them away instead of
 * switching them on or off.
 */
export function LabelChips({ labels, chosen, removable = false, onPress, testID }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <View style={styles.chips}>
      {labels.map(({ id, content }) => {
        // Without a `chosen` set, no chip is filled.
        const isChosen = chosen?.has(id) ?? false
        return (
          <Press
            key={id}
            style={[styles.chip, isChosen && styles.chosen]}
            onPress={() => onPress(id)}
            hitSlop={4}
            {...pressed(removable ? undefined : isChosen)}
            testID={`${testID}-${id}`}
          >
            {removable && <Icon name="close" size={14} color={colors.quietText} />}
            <Text style={[styles.text, isChosen && styles.chosenText]} numberOfLines={1}>
              {content}
            </Text>
          </Press>
        )
      })}
    </View>
  )
}

/**
 * A chip of 36 with a `hitSlop` of 4 above and below can be pressed over a height of 44. The gap
 * of 8 is just the two slops of neighbouring chips, so their areas meet without overlapping. A
 * long name is cut to one line within the full width.
 */
const useStyles = createStyles(({ colors, fonts, dark }) => ({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: {
    minHeight: 36,
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 14,
    borderRadius: 18,
    backgroundColor: dark ? colors.entryLine : colors.entryInner,
  },
  chosen: { backgroundColor: colors.brand },
  text: { ...fonts.subtitle, flexShrink: 1 },
  chosenText: { color: colors.onBrand },
}))
