import type { StyleProp, TextStyle, ViewProps, ViewStyle } from 'react-native'
import { View } from 'react-native'
import { createStyles } from '@/theme/styles'
import { Text } from './Text'

interface BadgeProps extends Omit<ViewProps, 'style' | 'children'> {
  /** The height, in points; the label is small up to 16. */
  size?: number
  /** Without one it is a dot. */
  label?: number | string
  /** A number of more digits is capped: "99+" with a limit of 2. */
  labelFormatterLimit?: 1 | 2 | 3 | 4
  backgroundColor?: string
  /** The border lies around the size and adds to it. */
  borderWidth?: number
  borderColor?: string
  /** Fully round by default. */
  borderRadius?: number
  containerStyle?: StyleProp<ViewStyle>
  labelStyle?: StyleProp<TextStyle>
}

function badgeText(label: number | string, limit?: 1 | 2 | 3 | 4): string {
  const most = limit ? 10 ** limit - 1 : Number.POSITIVE_INFINITY
  return Number(label) > most ? `${most}+` : String(label)
}

/** A count or a dot at the corner of something. */
export function Badge({
  size = 20,
  label,
  labelFormatterLimit,
  backgroundColor,
  borderWidth = 0,
  borderColor,
  borderRadius,
  containerStyle,
  labelStyle,
  ...props
}: BadgeProps) {
  const styles = useStyles()
  const text = label === undefined ? '' : badgeText(label, labelFormatterLimit)
  const small = size <= 16
  const extent = size + 2 * borderWidth
  const box: ViewStyle = {
    height: extent,
    minWidth: extent,
    paddingHorizontal: text ? (small ? 4 : 6) : 0,
    borderRadius: borderRadius ?? extent / 2,
    borderWidth,
    borderColor,
    backgroundColor,
  }
  return (
    <View {...props} style={[styles.badge, box, containerStyle]} pointerEvents="none">
      {text !== '' && (
        <Text style={[small ? styles.small : styles.label, labelStyle]} numberOfLines={1}>
          {text}
        </Text>
      )}
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  badge: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  label: { ...fonts.subtitle, color: '#fff', textAlign: 'center' },
  small: { ...fonts.label, color: '#fff', textAlign: 'center' },
}))
