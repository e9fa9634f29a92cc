/*
 * Draws one font as a radio row and starts chooseFont when it is pressed. Three atoms decide its
 * look: the user's setting holds the chosen family, usableFontsAtom tells whether a font can be
 * drawn, and fontWorkAtom names the family in work and its percentage. State turns these into the
 * sign at the row's end. With onDelete the row is split into several press areas; without it the
 * whole row is one.
 */
import { useAtomValue } from 'jotai'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { PLATFORM_FAMILY, styleFamily } from '@/platform/font-family'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'
import { chooseFont, fontWorkAtom } from './choose-font'
import { usableFontsAtom } from './usable-fonts'

interface Props {
  family: string
  label: string
  /** Megabytes to download until the font is usable. */
  size?: number
  onDelete?: () => void
  testID: string
}

/** A font to choose, written in itself. */
export function FontRow({ family, label, size, onDelete, testID }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const { fontFamily = '' } = useAtomValue(userSettingAtom)
  const usable = useAtomValue(usableFontsAtom).get(family)
  // Being the saved choice is not enough: a family that is set but not usable, or not looked at
  // yet, stays unchecked.
  const checked = family === fontFamily && usable === true
  const choose = () => void chooseFont(family)
  // The label is drawn in its own typeface only once that is usable; before that the platform's
  // font stands in.
  const name = (
    <Text
      style={[
        styles.label,
        { fontFamily: family && usable ? styleFamily(family) : PLATFORM_FAMILY },
      ]}
      numberOfLines={1}
    >
      {label}
    </Text>
  )
  const end = <State family={family} size={size} usable={usable} checked={checked} />
  // Spread onto exactly one Press in either layout, so a screen reader meets a single radio for
  // each font.
  const choice = {
    onPress: choose,
    accessibilityRole: 'radio',
    'aria-checked': checked,
    testID,
  } as const
  if (!onDelete) {
    return (
      <Press style={[styles.row, styles.whole]} {...choice}>
        {name}
        {end}
      </Press>
    )
  }
  return (
    <View style={styles.row}>
      <Press style={styles.name} {...choice}>
        {name}
      </Press>
      <IconButton
        name="delete-outline"
        size={20}
        color={colors.quietText}
        onPress={onDelete}
        accessibilityLabel={`${t('font_family_delete')} ${label}`}
        testID={`${testID}-delete`}
      />
      {/* The rest of the row chooses too; its name says so already. */}
      <Press style={styles.rest} onPress={choose} aria-hidden focusable={false}>
        {end}
      </Press>
    </View>
  )
}

interface StateProps extends Pick<Props, 'family' | 'size'> {
  /** Nothing is said of a font that is still being looked at. */
  usable?: boolean
  checked: boolean
}

function State({ family, size, usable, checked }: StateProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const { family: busy, percent } = useAtomValue(fontWorkAtom)
  // Work in progress comes before the check, so a chosen font shows its spinner while it is busy.
  // The first test keeps an idle state from matching a row that has no family.
  if (busy && busy === family) {
    return (
      <View style={styles.state}>
        {percent > 0 && <Text style={styles.note}>{`${percent}%`}</Text>}
        <Spinner />
      </View>
    )
  }
  if (checked) return <Icon name="check" size={20} color={colors.brandText} />
  // A row without a size ends empty here. Otherwise a size of 12.34 reads 12.3 MB, and the
  // download sign follows only while the font is not usable.
  if (size === undefined || usable === undefined) return null
  return (
    <View style={styles.state}>
      <Text style={styles.note}>{`${size.toFixed(1)} MB`}</Text>
      {!usable && <Icon name="tray-arrow-down" size={20} color={colors.quietText} />}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center' },
  whole: { gap: 12, paddingHorizontal: 16 },
  label: { ...fonts.h4, flexShrink: 1, marginRight: 'auto' },
  name: { minHeight: 52, flexShrink: 1, justifyContent: 'center', paddingLeft: 16 },
  rest: {
    minWidth: 64,
    minHeight: 52,
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    paddingRight: 16,
  },
  state: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  note: { ...fonts.subtitle, color: colors.quietText },
}))
