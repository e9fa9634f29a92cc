/*
 * Fills an empty place with an icon on a round disc and a line of text below it. Both can be
 * given; without them it shows a bookshelf and the translated word for empty.
 */
import { View } from 'react-native'
import { Icon, type IconName } from '@/components/icons/Icon'
import { Text } from '@/components/Text'
import { useText } from '@/i18n/i18n'
import { points } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'

interface Props {
  /** "empty" by default. */
  text?: string
  icon?: IconName
}

/** Says in the middle of its place that there is nothing to show. */
export function EmptyView({ text, icon = 'bookshelf' }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  // Used for an empty text as well as for a missing one.
  const t = useText()
  return (
    <View style={styles.place} testID="empty">
      <View style={styles.disc}>
        <Icon name={icon} size={32} color={colors.inactiveColor} />
      </View>
      <Text style={styles.text}>{text || t('empty')}</Text>
    </View>
  )
}

/**
 * The place grows to fill its parent, which is what centres the content. The radius of the disc is
 * half its side, so the three numbers must change together to keep it round.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  place: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 16,
    padding: 32,
  },
  disc: {
    width: points(72),
    height: points(72),
    borderRadius: points(36),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.entryInner,
  },
  text: { ...fonts.subtitle, color: colors.subText, textAlign: 'center' },
}))
