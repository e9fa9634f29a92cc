/*
 * Draws one pressable row with a title and a subtitle, either as a plain button or as a radio
 * choice. Whether `checked` is given at all decides which of the two it is.
 */
import { View } from 'react-native'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

/**
 * Leaving `checked` out is not the same as false: undefined makes the row a button for screen
 * readers, false makes it a radio that is not chosen. The check mark shows for true alone.
 */
interface Props {
  title: string
  subtitle: string
  /** For rows of which one is always chosen. */
  checked?: boolean
  onPress: () => void
  testID: string
}

/** Two lines that never wrap, so that a long list stands still. */
export function ZoneRow({ title, subtitle, checked, onPress, testID }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <Press
      style={styles.row}
      onPress={onPress}
      accessibilityRole={checked === undefined ? 'button' : 'radio'}
      aria-checked={checked}
      testID={testID}
    >
      <View style={styles.texts}>
        <Text numberOfLines={1}>{title}</Text>
        <Text style={styles.subtitle} numberOfLines={1}>
          {subtitle}
        </Text>
      </View>
      {checked && <Icon name="check" size={20} color={colors.brandText} />}
    </Press>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  texts: { flex: 1, gap: 2 },
  subtitle: { ...fonts.body, color: colors.quietText },
}))
