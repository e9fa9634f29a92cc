/*
 * Draws a line that looks like a form field but acts as a button, for a value chosen elsewhere. It
 * keeps no state: the parent gives the value and the error, and a press only calls onPress.
 * FieldBox supplies the label and the error around it.
 */
import { FieldBox } from '@/kit/FieldBox'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

interface Props {
  label: string
  /** Empty when none is chosen. */
  value: string
  /**
   * Stands in for an empty value both on screen, in a quieter colour, and in what a screen reader
   * says after the label.
   */
  placeholder: string
  error: string
  onPress: () => void
  testID: string
}

/** Among the fields of a form: the area, which is chosen and not typed. */
export function AreaField({ label, value, placeholder, error, onPress, testID }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <FieldBox label={label} error={error} testID={testID}>
      <Press
        style={styles.line}
        onPress={onPress}
        accessibilityLabel={`${label} ${value || placeholder}`}
        testID={testID}
      >
        <Text style={[styles.text, value === '' && styles.placeholder]}>
          {value || placeholder}
        </Text>
        <Icon name="chevron-right" size={20} color={colors.inactiveColor} />
      </Press>
    </FieldBox>
  )
}

/**
 * The line has a least height and no fixed one, so a long area name that wraps makes it taller.
 */
const useStyles = createStyles(({ colors }) => ({
  line: {
    flex: 1,
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: 14,
    paddingRight: 10,
    paddingVertical: 8,
  },
  text: { flex: 1 },
  placeholder: { color: colors.quietText },
}))
