/*
 * Draws the heading of a label group: a chevron, the name and the count, with a plus button when
 * the caller allows adding. It holds no state of its own; collapsed comes in as a prop and a press
 * only calls onToggle, so the caller must keep the fold and pass it back.
 */
import { memo } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

interface Props {
  /**
   * A missing labelCount is shown as 0.
   */
  group: { id: string; content: string; labelCount?: number }
  collapsed: boolean
  onToggle: () => void
  /** Adds a label to the group. */
  onAdd?: () => void
}

/** The line above the labels of a group, which folds them up. */
export const LabelGroupHeader = memo(function LabelGroupHeader({
  group: { id, content, labelCount = 0 },
  collapsed,
  onToggle,
  onAdd,
}: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  return (
    <View style={styles.row}>
      <Press
        style={styles.name}
        onPress={onToggle}
        aria-expanded={!collapsed}
        testID={`label-group-${id}`}
      >
        <Icon
          name={collapsed ? 'chevron-right' : 'chevron-down'}
          size={22}
          color={colors.quietText}
        />
        <Text style={styles.title} numberOfLines={1}>
          {content}
        </Text>
        <Text style={styles.count}>{` · ${labelCount}`}</Text>
      </Press>
      {onAdd && (
        <IconButton
          name="plus"
          color={colors.quietText}
          onPress={onAdd}
          accessibilityLabel={`${t('label_new')}, ${content}`}
          testID={`label-group-${id}-add`}
        />
      )}
    </View>
  )
})

/**
 * A long name shrinks and is cut to one line, while the count keeps its full width. The name area
 * fills the row, so a press anywhere up to the plus button folds the group.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 48 },
  name: { flex: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 2 },
  title: { ...fonts.title, fontWeight: '600', flexShrink: 1 },
  count: { ...fonts.subtitle, flexShrink: 0, color: colors.quietText },
}))
