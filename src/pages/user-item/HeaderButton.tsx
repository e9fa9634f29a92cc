import { Icon, type IconName } from '@/components/icons/Icon'
import { Press, type PressProps } from '@/components/Press'
import { Text } from '@/components/Text'
import { createStyles, useTheme } from '@/theme/styles'

interface Props extends Omit<PressProps, 'children' | 'style'> {
  icon: IconName
  title: string
}

/** A small button beside what the header tells of the work. */
export function HeaderButton({ icon, title, ...props }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <Press {...props} style={styles.button} hitSlop={HIT_SLOP}>
      <Icon name={icon} size={18} color={colors.brandText} />
      <Text style={styles.text} numberOfLines={1}>
        {title}
      </Text>
    </Press>
  )
}

const HEIGHT = 30
const HIT_SLOP = { top: 7, bottom: 7 }

const useStyles = createStyles(({ colors, fonts }) => ({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    height: HEIGHT,
    paddingHorizontal: 10,
    borderRadius: HEIGHT / 2,
    backgroundColor: colors.entryInner,
  },
  text: { ...fonts.subtitle, fontWeight: '600', color: colors.brandText },
}))
