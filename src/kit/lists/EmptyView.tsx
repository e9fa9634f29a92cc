import type { ReactNode } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

interface Props {
  /** "empty" by default. */
  text?: string
  /** What to do about it, under the text. */
  children?: ReactNode
}

/** Says in the middle of its place that there is nothing to show. */
export function EmptyView({ text, children }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  return (
    <View style={styles.place} testID="empty">
      <Icon name="bookshelf" size={48} color={colors.inactiveColor} style={styles.icon} />
      <Text style={styles.text}>{text || t('empty')}</Text>
      {children}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  place: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    padding: 32,
  },
  icon: { opacity: 0.6 },
  text: { ...fonts.subtitle, color: colors.quietText, textAlign: 'center' },
}))
