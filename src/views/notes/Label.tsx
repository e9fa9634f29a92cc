/*
 * Draws a note's topics as a row of chips, each with its content after a # sign. A tap on a chip
 * navigates to the LabelTopic screen and hands over the whole topic, not just its id.
 */
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { Press } from '@/kit/Press'
import { Strip } from '@/kit/Strip'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { LabelRef } from '@/types/record'
import { navigation } from '@/utils/navigation'

interface LabelProps {
  label: readonly LabelRef[]
  style?: StyleProp<ViewStyle>
}

/** The topics of a note in one line; each leads to its other notes. */
export function Label({ label, style }: LabelProps) {
  const styles = useStyles()
  // Stands below the hook because React needs the same hooks in each render. Without topics
  // nothing is drawn, so no empty strip takes up room.
  if (label.length === 0) return null
  return (
    <Strip style={[styles.strip, style]}>
      <View style={styles.row}>
        {label.map((topic) => (
          <Press
            key={topic.id}
            style={styles.chip}
            onPress={() => navigation.navigate('LabelTopic', { topic })}
            hitSlop={HIT_SLOP}
            accessibilityRole="link"
            testID={`topic-${topic.id}`}
          >
            <Text style={styles.text} numberOfLines={1}>{`#${topic.content}`}</Text>
          </Press>
        ))}
      </View>
    </Strip>
  )
}

/**
 * Only upwards and downwards: the chips stand 6 apart, so 10 to the sides would reach into the
 * neighbouring chip.
 */
const HIT_SLOP = { top: 10, bottom: 10 }

const useStyles = createStyles(({ dark, colors, fonts }) => ({
  strip: { flexGrow: 0 },
  row: { flexDirection: 'row', gap: 6, paddingVertical: 2 },
  chip: {
    maxWidth: 240,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: dark ? colors.border : colors.subText,
  },
  text: { ...fonts.body, color: colors.quietText },
}))
