import type { ReactNode } from 'react'
import { View } from 'react-native'
import { createStyles, useTheme } from '@/theme/styles'
import { Badge } from './Badge'
import { groupRow } from './frames'
import { Icon, type IconName } from './icons/Icon'
import { Press } from './Press'
import { Switch } from './Switch'
import { Text } from './Text'

interface SettingRowProps {
  title: string
  subtitle?: string
  icon?: IconName
  /** In the place of the icon. */
  leading?: ReactNode
  /** What is chosen now, at the end of the row. */
  value?: string
  /** After the value. */
  picture?: ReactNode
  /** Something new, before the value. */
  badge?: string
  /** In the place of the value and the chevron. */
  trailing?: ReactNode
  onPress?: () => void
  /** A row that leads to no other screen has none. */
  chevron?: boolean
  destructive?: boolean
  disabled?: boolean
  testID?: string
}

/** One line of a settings screen; rows lie together in a `SettingGroup`. */
export function SettingRow({
  title,
  subtitle,
  icon,
  leading,
  value,
  picture,
  badge,
  trailing,
  onPress,
  chevron = onPress !== undefined,
  destructive = false,
  disabled,
  testID,
}: SettingRowProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const color = destructive ? colors.dangerText : colors.text
  const content = (
    <>
      {leading ?? (icon && <Icon name={icon} size={22} color={color} />)}
      <View style={styles.texts}>
        <Text style={{ color }}>{title}</Text>
        {subtitle && <Text style={styles.subtitle}>{subtitle}</Text>}
      </View>
      {trailing ?? (
        <>
          {badge && <Badge size={16} label={badge} backgroundColor={colors.danger} />}
          {value && (
            <Text style={styles.value} numberOfLines={2}>
              {value}
            </Text>
          )}
          {picture}
          {chevron && <Icon name="chevron-right" size={20} color={colors.inactiveColor} />}
        </>
      )}
    </>
  )
  return onPress ? (
    <Press style={styles.row} onPress={onPress} disabled={disabled} testID={testID}>
      {content}
    </Press>
  ) : (
    <View style={styles.row} testID={testID}>
      {content}
    </View>
  )
}

interface SettingSwitchProps
  extends Pick<SettingRowProps, 'title' | 'subtitle' | 'icon' | 'disabled' | 'testID'> {
  value: boolean
  onValueChange: (value: boolean) => void
}

/** A row that is switched on and off. */
export function SettingSwitch({ value, onValueChange, testID, ...row }: SettingSwitchProps) {
  return (
    <SettingRow
      {...row}
      trailing={
        <Switch
          value={value}
          onValueChange={onValueChange}
          disabled={row.disabled}
          accessibilityLabel={row.title}
          testID={testID}
        />
      }
    />
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: {
    ...groupRow,
    paddingVertical: 4,
  },
  texts: { flex: 1, gap: 2, paddingVertical: 6 },
  subtitle: { ...fonts.body, color: colors.quietText },
  value: { ...fonts.subtitle, color: colors.quietText, maxWidth: '65%', textAlign: 'right' },
}))
