/*
 * Draws one channel as a checkbox row with its picture, name and types. It keeps no state: chosen
 * comes from the parent, and a press only calls back.
 */
import { View } from 'react-native'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserLabel } from '@/types/record'
import { ChannelIcons } from '@/views/records/ChannelIcons'
import { ChannelType } from './ChannelTypes'
import { pictureOf } from './channel-rows'

interface Props {
  channel: UserLabel
  chosen: boolean
  onPress: () => void
}

/**
 * The whole row is the checkbox, so aria-checked has to follow chosen along with the icon; the
 * icon and its colour alone would not tell a screen reader.
 */
export function ChannelPickRow({ channel, chosen, onPress }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  // The name falls back to label when content is empty. A channel without relativeTypes simply
  // shows none.
  const { id, content, label, options } = channel
  return (
    <Press
      style={styles.row}
      onPress={onPress}
      accessibilityRole="checkbox"
      aria-checked={chosen}
      testID={`channel-${id}`}
    >
      <Icon
        name={chosen ? 'check-circle' : 'checkbox-blank-circle-outline'}
        color={chosen ? colors.brandText : colors.inactiveColor}
      />
      <ChannelIcons channels={pictureOf(options)} size={36} ground={colors.entryInner} />
      <Text style={styles.name} numberOfLines={2}>
        {content || label}
      </Text>
      <View style={styles.types}>
        {options.relativeTypes?.map((type) => (
          <ChannelType key={type} type={type} />
        ))}
      </View>
    </Press>
  )
}

/**
 * The name takes the room that is left and may shrink below the width of its text, so a long one
 * wraps to two lines instead of pushing the types out. The types wrap within 120.
 */
const useStyles = createStyles(() => ({
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  name: { flex: 1, minWidth: 0 },
  types: {
    maxWidth: 120,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    gap: 4,
  },
}))
