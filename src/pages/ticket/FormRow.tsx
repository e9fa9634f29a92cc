import type { ReactNode } from 'react'
import { View } from 'react-native'
import { ClearButton } from '@/kit/ClearButton'
import { Input, type InputProps } from '@/kit/Input'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

interface FormRowProps {
  label: string
  children: ReactNode
}

/** One line of the form: what it asks for, and the answer. */
export function FormRow({ label, children }: FormRowProps) {
  const styles = useStyles()
  return (
    <View style={styles.row}>
      <Text style={styles.label}>{label}</Text>
      <View style={styles.answer}>{children}</View>
    </View>
  )
}

interface ChoiceRowProps {
  label: string
  value: string
  placeholder: string
  onPress: () => void
  testID: string
}

/** An answer that is chosen in a sheet. */
export function ChoiceRow({ label, value, placeholder, onPress, testID }: ChoiceRowProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <Press
      style={styles.row}
      onPress={onPress}
      accessibilityLabel={`${label}, ${value || placeholder}`}
      testID={testID}
    >
      <Text style={styles.label}>{label}</Text>
      <View style={styles.answer}>
        <Text style={[styles.text, value === '' && styles.empty]}>{value || placeholder}</Text>
        <Icon name="chevron-right" size={20} color={colors.inactiveColor} />
      </View>
    </Press>
  )
}

interface TextRowProps extends Omit<InputProps, 'style'> {
  label: string
  value: string
  onChangeText: (text: string) => void
  testID: string
}

/** An answer that is typed. */
export function TextRow({ label, ...props }: TextRowProps) {
  const styles = useStyles()
  return (
    <FormRow label={label}>
      <Input
        autoCapitalize="none"
        autoComplete="off"
        autoCorrect={false}
        spellCheck={false}
        accessibilityLabel={label}
        {...props}
        style={styles.input}
      />
      {props.value !== '' && (
        <ClearButton
          style={styles.clear}
          onPress={() => props.onChangeText('')}
          testID={`${props.testID}-clear`}
        />
      )}
    </FormRow>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 12,
    gap: 12,
  },
  label: {
    ...fonts.subtitle,
    width: Math.ceil(fonts.h3.fontSize * 4.5),
    color: colors.quietText,
    textAlign: 'right',
  },
  answer: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { flex: 1, paddingVertical: 8 },
  empty: { color: colors.quietText },
  input: { flex: 1, minWidth: 0, minHeight: 48 },
  clear: { marginRight: -12 },
}))
