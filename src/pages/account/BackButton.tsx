/*
 * Draws a chevron and the translated word for back as one pressable row, only as wide as its
 * content. It keeps no state and does not navigate by itself: the press goes straight to the
 * caller, which decides what comes into the panel's place.
 */
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

/** Leads from a panel back to the ways to sign in. */
export function BackButton({ onPress }: { onPress: () => void }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  return (
    <Press style={styles.button} onPress={onPress} testID="sign-in-back">
      <Icon name="chevron-left" size={20} color={colors.quietText} />
      <Text style={styles.text}>{t('back')}</Text>
    </Press>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  button: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 44,
    marginLeft: -4,
    paddingRight: 12,
  },
  text: { ...fonts.subtitle, color: colors.quietText },
}))
