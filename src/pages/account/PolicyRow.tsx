/*
 * Draws a checkbox with its label, and beside it a link that opens the policies. The caller holds
 * the tick and decides when its absence is an error, so the row only reports presses and picks
 * colours.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

interface Props {
  /** What the box says. */
  title: string
  /**
   * The row keeps no copy of it, so the box changes only when the caller passes a new value.
   */
  checked: boolean
  /**
   * Gets the state wanted after the press, not the present one.
   */
  onChange: (checked: boolean) => void
  /** The box was needed and not ticked. */
  missing?: boolean
  /**
   * Opens the texts only; pressing the link does not tick the box.
   */
  showPolicies: () => void
}

/** The consent to the policies: a box to tick, and the way to the texts. */
export function PolicyRow({ title, checked, onChange, missing = false, showPolicies }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // The red applies only while the box is empty. Callers may therefore leave missing set: ticking
  // brings the usual colour back, and unticking shows the red again.
  const unchecked = missing ? colors.dangerText : colors.quietText
  return (
    <View style={styles.row}>
      <Press
        style={styles.box}
        onPress={() => onChange(!checked)}
        accessibilityRole="checkbox"
        aria-checked={checked}
        accessibilityLabel={`${title} ${t('user_policy')}`}
        testID="consent"
      >
        <Icon
          name={checked ? 'check-circle' : 'checkbox-blank-circle-outline'}
          size={20}
          color={checked ? colors.brandText : unchecked}
        />
        <Text style={[styles.text, missing && !checked && styles.missing]}>{title}</Text>
      </Press>
      <Press
        style={styles.link}
        onPress={showPolicies}
        accessibilityRole="link"
        testID="consent-policies"
      >
        <Text style={[styles.text, styles.underlined]}>{t('user_policy')}</Text>
      </Press>
    </View>
  )
}

/**
 * On a narrow screen or with a long text, the link wraps below the box instead of being cut off.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 44,
    paddingRight: 4,
  },
  link: { minHeight: 44, justifyContent: 'center' },
  text: { ...fonts.body, color: colors.quietText },
  missing: { color: colors.dangerText },
  underlined: { color: colors.brandText, textDecorationLine: 'underline' },
}))
