import { type StyleProp, View, type ViewStyle } from 'react-native'
import { useText } from '@/i18n/i18n'
import { ShimmerPlaceholder } from '@/kit/ShimmerPlaceholder'
import { createStyles, useTheme } from '@/theme/styles'

interface Props {
  /** Of each bar, in points. */
  widths: readonly number[]
  style?: StyleProp<ViewStyle>
}

/** Stands where texts will come. */
export function LoadingBars({ widths, style }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const shimmer = [colors.entryInner, colors.entryLine, colors.entryInner]
  return (
    <View
      style={style}
      accessible
      role="progressbar"
      accessibilityLabel={t('spinner_loading')}
      testID="loading-bars"
    >
      {widths.map((width, index) => (
        <ShimmerPlaceholder
          key={index}
          width={width}
          shimmerColors={shimmer}
          shimmerStyle={styles.bar}
        />
      ))}
    </View>
  )
}

const useStyles = createStyles(() => ({
  bar: { borderRadius: 4, maxWidth: '100%' },
}))
