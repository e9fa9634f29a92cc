/*
 * Draws one row of the pick list: a tick, the cover, and two lines with title and author on the
 * left. It keeps no state. The tick follows from the props, a tap goes out through `onPress`, and
 * the right end of both lines is filled by the caller's render functions, so the row needs to know
 * nothing of channels or label colours.
 */
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import { getItemThumbImage } from '@/utils/images'
import { formatAuthor } from '@/utils/text'
import { RecordBadges } from '@/views/records/RecordBadges'

interface Props {
  item: UserItem
  isSelected: boolean
  /** It is in the caller's list already. */
  disabled: boolean
  onPress: () => void
  /**
   * May return nothing drawable, such as false; the author then has the line to itself.
   */
  renderChannel: (item: UserItem) => ReactNode
  renderLabels: (item: UserItem) => ReactNode
}

/** A work of the user's own that can be picked. */
export function LocalItemRow({
  item,
  isSelected,
  disabled,
  onPress,
  renderChannel,
  renderLabels,
}: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  // A row that is disabled is not among the picks, yet it shows the tick too: `isSelected` false
  // with `disabled` true gives the full circle.
  const ticked = isSelected || disabled
  return (
    <Press
      style={styles.row}
      onPress={onPress}
      disabled={disabled}
      accessibilityRole="checkbox"
      aria-checked={ticked}
      testID="local-item"
    >
      <Icon
        name={ticked ? 'check-circle' : 'circle-outline'}
        size={28}
        color={ticked ? colors.brandText : colors.inactiveColor}
      />
      <Image source={{ uri: getItemThumbImage(item) }} style={styles.cover} transition={0} />
      <View style={styles.lines}>
        <View style={styles.line}>
          <View style={styles.heading}>
            <RecordBadges item={item} thumb={item.thumb} />
            <Text style={styles.title} numberOfLines={1}>
              {item.title}
            </Text>
          </View>
          {renderLabels(item)}
        </View>
        <View style={styles.line}>
          <Text style={styles.author} numberOfLines={1}>
            {formatAuthor(item.author)}
          </Text>
          {renderChannel(item)}
        </View>
      </View>
    </Press>
  )
}

/**
 * The title and the author may shrink, so a long one is cut to its single line before it pushes
 * the labels or channels out of the row.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 16,
    paddingVertical: 6,
  },
  cover: { width: 36, height: 51.6, borderRadius: 2 },
  lines: { flex: 1, gap: 6 },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 5, flexShrink: 1 },
  title: { ...fonts.h4, flexShrink: 1 },
  author: { ...fonts.title, flexShrink: 1, color: colors.quietText },
}))
