import type { ReactNode } from 'react'
import { View } from 'react-native'
import { createStyles, useTheme } from '@/theme/styles'
import { Icon, type IconName } from './icons/Icon'
import { Text } from './Text'

export interface FieldBoxProps {
  label?: string
  /** At the start of the box. */
  icon?: IconName
  /** What is wrong with its content; empty when nothing is. */
  error?: string
  focused?: boolean
  children: ReactNode
  testID: string
}

/** The box of something to fill in or to choose: with a label, and a message of what is wrong. */
export function FieldBox({
  label,
  icon,
  error = '',
  focused = false,
  children,
  testID,
}: FieldBoxProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <View style={styles.field}>
      {label && <Text style={styles.label}>{label}</Text>}
      <View style={[styles.box, focused && styles.focused, error !== '' && styles.wrong]}>
        {icon && <Icon name={icon} size={20} color={colors.quietText} style={styles.icon} />}
        {children}
      </View>
      {error !== '' && (
        <Text style={styles.error} accessibilityRole="alert" testID={`${testID}-error`}>
          {error}
        </Text>
      )}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  field: { gap: 6 },
  label: { ...fonts.subtitle, color: colors.quietText },
  box: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: 2,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: colors.entryInner,
    backgroundColor: colors.entryInner,
  },
  icon: { marginLeft: 14 },
  focused: { borderColor: colors.brandText },
  wrong: { borderColor: colors.dangerText },
  error: { ...fonts.body, color: colors.dangerText },
}))
