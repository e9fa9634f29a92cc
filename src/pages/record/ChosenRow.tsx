/*
 * Draws one pressable row of the record form, with a title, the chosen names and a chevron. It
 * keeps no state: the names come from the caller and a press goes back to it.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { groupRow } from '@/kit/frames'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

interface Props {
  title: string
  /**
   * Shown in the order given. Equal names may occur, since the capsules are keyed by their index
   * and not by the name.
   */
  names: readonly string[]
  onPress: () => void
  testID: string
}

/** What is chosen of one kind, each name in a capsule; a press leads to the choice. */
export function ChosenRow({ title, names, onPress, testID }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  // Needed twice for an empty choice: joining no names gives an empty string, so `||` puts the
  // word for none into the accessibility label, as the visible text does.
  const t = useText()
  return (
    <Press
      style={styles.row}
      onPress={onPress}
      accessibilityLabel={`${title}, ${names.join(', ') || t('none')}`}
      testID={testID}
    >
      <Text style={styles.title}>{title}</Text>
      <View style={styles.names}>
        {names.length === 0 && <Text style={styles.none}>{t('none')}</Text>}
        {names.map((name, index) => (
          <View key={index} style={styles.capsule}>
            <Text style={styles.name} numberOfLines={1}>
              {name}
            </Text>
          </View>
        ))}
      </View>
      <Icon name="chevron-right" size={20} color={colors.inactiveColor} />
    </Press>
  )
}

/**
 * The names take the width that the title leaves and wrap towards the right edge. `maxWidth` holds
 * a single long name inside the row, where it is cut to one line.
 */
const useStyles = createStyles(({ colors, fonts, dark }) => ({
  row: {
    ...groupRow,
    paddingVertical: 10,
  },
  title: { ...fonts.title },
  names: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    gap: 6,
  },
  none: { ...fonts.subtitle, color: colors.quietText },
  capsule: {
    maxWidth: '100%',
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: 14,
    backgroundColor: dark ? colors.entryLine : colors.entryInner,
  },
  name: { ...fonts.subtitle },
}))
