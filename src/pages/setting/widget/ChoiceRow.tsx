/*
 * Draws a radio row for one look, with its picture at the end. Where the look can be edited, the
 * picture leaves the radio's area and becomes a second button beside it, so that choosing and
 * editing are separate presses.
 */
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

interface Props {
  title: string
  chosen: boolean
  onChoose: () => void
  /** What it looks like; without it the row first leads to where that is made. */
  picture: ReactNode
  /** For a look of the user's own: a press on the picture changes it. */
  onEdit?: () => void
  testID: string
}

/** One of several looks to choose from. */
export function ChoiceRow({ title, chosen, onChoose, picture, onEdit, testID }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // The two pressables are siblings and not nested, so that a screen reader can reach each.
  // Without `onEdit` the end of the radio holds the picture, or an arrow if there is none; with it
  // that end stays empty.
  return (
    <View style={styles.row}>
      <Press
        style={styles.choice}
        onPress={onChoose}
        accessibilityRole="radio"
        aria-checked={chosen}
        accessibilityLabel={title}
        testID={testID}
      >
        <Text style={styles.title}>{title}</Text>
        {chosen && <Icon name="check" size={20} color={colors.brandText} />}
        <View style={styles.end}>
          {!onEdit &&
            (picture || <Icon name="chevron-right" size={20} color={colors.inactiveColor} />)}
        </View>
      </Press>
      {onEdit && (
        <Press
          style={styles.edit}
          onPress={onEdit}
          accessibilityLabel={`${t('edit')} ${title}`}
          testID={`${testID}-edit`}
        >
          {picture}
          <View style={styles.badge}>
            <Icon name="pencil-outline" size={11} color={colors.onBrand} />
          </View>
        </Press>
      )}
    </View>
  )
}

/**
 * The badge is a circle, its radius of 9 being half of 18. It starts at the left edge of the edit
 * button while the picture starts 8 further in, so it overlaps the picture by 10.
 */
const useStyles = createStyles(({ colors }) => ({
  row: { minHeight: 52, flexDirection: 'row', paddingHorizontal: 16 },
  choice: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flexShrink: 1, paddingVertical: 6 },
  end: { marginLeft: 'auto' },
  edit: { justifyContent: 'center', paddingLeft: 8 },
  badge: {
    position: 'absolute',
    top: 4,
    left: 0,
    width: 18,
    height: 18,
    borderRadius: 9,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.brand,
  },
}))
