import type { ReactNode } from 'react'
import { View } from 'react-native'
import { createStyles, useTheme } from '@/theme/styles'
import { Icon, type IconName } from './icons/Icon'
import { Text } from './Text'

interface Props {
  icon: IconName
  title: string
  message?: string
  /** Buttons: what the user can do about it. */
  children?: ReactNode
  testID: string
}

/** Stands in the place of a page that cannot be shown, and says so. */
export function PageMessage({ icon, title, message, children, testID }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <View style={styles.page} accessibilityRole="alert" testID={testID}>
      <Icon name={icon} size={56} color={colors.inactiveColor} />
      <Text style={styles.title}>{title}</Text>
      {message && <Text style={styles.message}>{message}</Text>}
      <View style={styles.actions}>{children}</View>
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    padding: 24,
    backgroundColor: colors.pageBackground,
  },
  title: { ...fonts.h4, fontWeight: '600', textAlign: 'center' },
  message: { ...fonts.subtitle, color: colors.quietText, textAlign: 'center' },
  actions: { flexDirection: 'row', gap: 12, marginTop: 9 },
}))
