import { View } from 'react-native'
import { Icon, type IconName } from '@/kit/icons/Icon'
import { Press, type PressProps } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'

interface BadgeProps {
  text: string
  busy?: boolean
  testID: string
}

/** A short text over the camera, legible whatever it shows. */
export function ScanBadge({ text, busy = false, testID }: BadgeProps) {
  const styles = useStyles()
  return (
    <View style={styles.badge} testID={testID}>
      {busy && <Spinner color={WHITE} />}
      <Text style={styles.text}>{text}</Text>
    </View>
  )
}

interface ButtonProps extends Omit<PressProps, 'children' | 'style'> {
  icon: IconName
  title: string
  busy?: boolean
}

export function ScanButton({ icon, title, busy = false, ...props }: ButtonProps) {
  const styles = useStyles()
  return (
    <Press
      {...props}
      aria-busy={busy}
      accessibilityLabel={title}
      style={[styles.badge, styles.button]}
    >
      {busy ? <Spinner color={WHITE} /> : <Icon name={icon} size={20} color={WHITE} />}
      <Text style={styles.text}>{title}</Text>
    </Press>
  )
}

const WHITE = '#fff'

const useStyles = createStyles(({ fonts }) => ({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: 22,
    backgroundColor: 'rgba(38,38,42,0.76)',
  },
  button: { minHeight: 44 },
  text: { ...fonts.subtitle, flexShrink: 1, color: WHITE, textAlign: 'center' },
}))
