import { ActivityIndicator, type ActivityIndicatorProps } from 'react-native'
import { useText } from '@/i18n/i18n'
import { useTheme } from '@/theme/styles'

/** Something is on its way. */
export function Spinner(props: ActivityIndicatorProps) {
  const { colors } = useTheme()
  const t = useText()
  return (
    <ActivityIndicator
      color={colors.quietText}
      accessibilityLabel={t('spinner_loading')}
      {...props}
    />
  )
}
