import { View } from 'react-native'
import { createStyles } from '@/theme/styles'
import { Press } from './Press'
import { Text } from './Text'

interface Segment<T> {
  value: T
  label: string
  /** What a screen reader says in the place of the label. */
  spoken?: string
}

interface SegmentsProps<T> {
  segments: readonly Segment<T>[]
  value: T
  onChange: (value: T) => void
  /** What is chosen here, for screen readers. */
  accessibilityLabel: string
  /** For forms on the grey ground: the track is a card, the chosen one has the brand's colour. */
  filled?: boolean
  testID?: string
}

/** Two to four choices side by side, of which one is always chosen. */
export function Segments<T extends string | number>({
  segments,
  value,
  onChange,
  accessibilityLabel,
  filled = false,
  testID = 'segment',
}: SegmentsProps<T>) {
  const styles = useStyles()
  return (
    <View
      style={[styles.track, filled && styles.filledTrack]}
      role="radiogroup"
      accessibilityLabel={accessibilityLabel}
    >
      {segments.map((segment) => {
        const chosen = segment.value === value
        return (
          <Press
            key={segment.value}
            style={[styles.segment, chosen && styles.chosen, chosen && filled && styles.filled]}
            onPress={() => onChange(segment.value)}
            accessibilityRole="radio"
            aria-checked={chosen}
            accessibilityLabel={segment.spoken ?? segment.label}
            testID={`${testID}-${segment.value}`}
          >
            <Text
              style={[
                chosen ? styles.chosenText : styles.text,
                chosen && filled && styles.filledText,
              ]}
              // Large letters put long names on two lines; cut off they can look alike.
              numberOfLines={2}
            >
              {segment.label}
            </Text>
          </Press>
        )
      })}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts, dark }) => ({
  track: {
    flexDirection: 'row',
    padding: 3,
    borderRadius: 14,
    backgroundColor: colors.entryInner,
  },
  segment: {
    flex: 1,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 4,
    borderRadius: 11,
  },
  chosen: {
    backgroundColor: dark ? colors.entryLine : colors.card,
    boxShadow: '0 1px 3px rgba(0,0,0,0.12)',
  },
  filledTrack: { backgroundColor: colors.card },
  filled: { backgroundColor: colors.brand },
  text: { ...fonts.title, textAlign: 'center', color: colors.quietText },
  chosenText: { ...fonts.title, textAlign: 'center', fontWeight: '600' },
  filledText: { color: colors.onBrand },
}))
