import { RefreshControl as NativeRefreshControl, type RefreshControlProps } from 'react-native'
import { useTheme } from '@/theme/styles'

/** The platform's pull to refresh, in the theme's colours. */
export function RefreshControl(props: RefreshControlProps) {
  const { colors } = useTheme()
  return (
    <NativeRefreshControl
      tintColor={colors.quietText}
      colors={[colors.brandText]}
      progressBackgroundColor={colors.card}
      {...props}
    />
  )
}
