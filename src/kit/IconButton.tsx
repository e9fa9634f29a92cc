import { createStyles, useTheme } from '@/theme/styles'
import { Icon, type IconName } from './icons/Icon'
import { Press, type PressProps } from './Press'

export interface IconButtonProps extends Omit<PressProps, 'children'> {
  name: IconName
  accessibilityLabel: string
  size?: number
  color?: string
}

/** An icon on no ground, with room for a finger around it: in headers and at the end of rows. */
export function IconButton({ name, size = 24, color, style, ...props }: IconButtonProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <Press {...props} style={[styles.button, style]}>
      <Icon name={name} size={size} color={color ?? colors.text} />
    </Press>
  )
}

const useStyles = createStyles(() => ({
  button: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
}))
