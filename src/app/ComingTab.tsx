import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon, type IconName } from '@/kit/icons/Icon'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

/** A tab whose screen is still to come. */
function ComingTab({ icon }: { icon: IconName }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  return (
    <View style={styles.page}>
      <Icon name={icon} size={56} color={colors.inactiveColor} />
      <Text style={styles.text}>{t('developing')}</Text>
    </View>
  )
}

export const CommunityTab = () => <ComingTab icon="account-group-outline" />

const useStyles = createStyles(({ colors, fonts }) => ({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    backgroundColor: colors.pageBackground,
  },
  text: { ...fonts.subtitle, color: colors.quietText },
}))
