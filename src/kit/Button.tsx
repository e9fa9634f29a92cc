import { View } from 'react-native'
import { createStyles, useTheme } from '@/theme/styles'
import { Icon, type IconName } from './icons/Icon'
import { Press, type PressProps } from './Press'
import { Spinner } from './Spinner'
import { Text } from './Text'

export interface ButtonProps extends Omit<PressProps, 'children'> {
  title: string
  kind?: 'primary' | 'secondary' | 'destructive' | 'plain'
  icon?: IconName
  /** Shows a spinner in the place of the title and takes no press. */
  busy?: boolean
}

export function Button({
  title,
  kind = 'primary',
  icon,
  busy = false,
  disabled,
  style,
  ...props
}: ButtonProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const color = {
    primary: colors.onBrand,
    secondary: colors.text,
    destructive: colors.dangerText,
    plain: colors.brandText,
  }[kind]
  const ground = { primary: styles.primary, destructive: styles.quiet, secondary: styles.quiet }
  return (
    <Press
      {...props}
      disabled={disabled}
      aria-busy={busy}
      accessibilityLabel={props.accessibilityLabel ?? title}
      style={[styles.button, kind !== 'plain' && ground[kind], style]}
    >
      <View style={[styles.content, busy && styles.hidden]}>
        {icon && <Icon name={icon} size={20} color={color} />}
        <Text style={[styles.title, { color }]} numberOfLines={2}>
          {title}
        </Text>
      </View>
      {busy && <Spinner style={styles.spinner} color={color} />}
    </Press>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  button: {
    minHeight: 46,
    paddingHorizontal: 20,
    paddingVertical: 6,
    borderRadius: 23,
    alignItems: 'center',
    justifyContent: 'center',
  },
  primary: { backgroundColor: colors.brand },
  quiet: { backgroundColor: colors.entryInner },
  content: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  hidden: { opacity: 0 },
  spinner: { position: 'absolute' },
  title: { ...fonts.title, flexShrink: 1, fontWeight: '600', textAlign: 'center' },
}))
