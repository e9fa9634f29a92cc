import { useText } from '@/i18n/i18n'
import { useTheme } from '@/theme/styles'
import { IconButton, type IconButtonProps } from './IconButton'

/** The round cross that empties a field or takes back a choice. */
export function ClearButton(props: Omit<Partial<IconButtonProps>, 'name'>) {
  const { colors } = useTheme()
  const t = useText()
  return (
    <IconButton
      size={18}
      color={colors.quietText}
      accessibilityLabel={t('entry_clear_date')}
      {...props}
      name="close-circle"
    />
  )
}
