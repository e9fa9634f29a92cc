import type { ReactNode } from 'react'
import { ScrollView, View } from 'react-native'
import { Icon } from '@/kit/icons/Icon'
import { createStyles, useTheme } from '@/theme/styles'
import { Press } from './Press'
import { Text } from './Text'

const STAR_COLOR = '#f1c40f'

interface PillProps {
  text: string
  chosen: boolean
  onPress: () => void
  /** Puts a star before the text. */
  starred?: boolean
  /** The pill opens something to choose from. */
  opens?: boolean
  testID: string
}

export function Pill({ text, chosen, onPress, starred, opens = false, testID }: PillProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <Press
      style={[styles.pill, chosen && styles.chosen]}
      onPress={onPress}
      hitSlop={4}
      accessibilityRole="radio"
      aria-checked={chosen}
      testID={testID}
    >
      {starred && <Icon name="star" size={16} color={STAR_COLOR} />}
      <Text style={[styles.text, chosen && styles.chosenText]} numberOfLines={1}>
        {text}
      </Text>
      {opens && (
        <Icon name="chevron-down" size={18} color={chosen ? colors.onBrand : colors.subText} />
      )}
    </Press>
  )
}

interface PillOption<T> {
  value: T
  text: string
  starred?: boolean
}

interface Props<T> {
  title: string
  options: readonly PillOption<T>[]
  value: T
  onChoose: (value: T) => void
  /** More pills at the end. */
  children?: ReactNode
  /** Beyond this height the pills scroll. */
  maxHeight?: number
  testID: string
}

/** The values of one field, of which one is chosen. */
export function FilterPills<T extends string | number>({
  title,
  options,
  value,
  onChoose,
  children,
  maxHeight,
  testID,
}: Props<T>) {
  const styles = useStyles()
  const pills = (
    <View style={styles.pills} role="radiogroup" aria-label={title} testID={testID}>
      {options.map((option) => (
        <Pill
          key={option.value}
          text={option.text}
          starred={option.starred}
          chosen={option.value === value}
          onPress={() => onChoose(option.value)}
          testID={`${testID}-${option.value}`}
        />
      ))}
      {children}
    </View>
  )
  return (
    <View style={styles.field}>
      <Text style={styles.title}>{title}</Text>
      {maxHeight ? (
        <ScrollView style={{ maxHeight }} nestedScrollEnabled>
          {pills}
        </ScrollView>
      ) : (
        pills
      )}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  field: { gap: 8 },
  title: { ...fonts.subtitle, color: colors.quietText },
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  pill: {
    minHeight: 36,
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 14,
    borderRadius: 18,
    backgroundColor: colors.entryInner,
  },
  chosen: { backgroundColor: colors.brand },
  text: { ...fonts.subtitle, flexShrink: 1 },
  chosenText: { color: colors.onBrand },
}))
