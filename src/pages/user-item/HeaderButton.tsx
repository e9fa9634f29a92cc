import { Icon, type IconName } from '@/kit/icons/Icon'
import { Press, type PressProps } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'

interface Props extends Omit<PressProps, 'children' | 'style'> {
  icon?: IconName
  title: string
  /** Shows a spinner in the place of the icon and takes no press. */
  busy?: boolean
  /** Ends in a chevron. */
  leads?: boolean
}

/** A small button beside what the header tells of the work. */
export function HeaderButton({ icon, title, busy = false, leads = false, ...props }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <Press
      {...props}
      disabled={props.disabled || busy}
      aria-busy={busy}
      style={styles.button}
      hitSlop={HIT_SLOP}
    >
      {busy ? (
        <Spinner size={18} />
      ) : (
        icon && <Icon name={icon} size={18} color={colors.brandText} />
      )}
      <Text style={styles.text} numberOfLines={1}>
        {title}
      </Text>
      {leads && <Icon name="chevron-right" size={16} color={colors.brandText} />}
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
