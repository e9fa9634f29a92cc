import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native'
import { Icon } from '@/kit/icons/Icon'
import { Text } from '@/kit/Text'
import { PLATFORM_FAMILY } from '@/platform/font-family'
import { createCardStyles } from './card-styles'

interface RatingStarsProps {
  rating: string
  color: string
  starColor: string
  /** Of the star, in points. */
  size: number
  style?: StyleProp<ViewStyle>
  valStyle?: StyleProp<TextStyle>
}

/** One star with the number of stars beside it, which is in no font of the user's. */
export function RatingStars({ rating, color, starColor, size, style, valStyle }: RatingStarsProps) {
  const styles = useStyles()
  return (
    <View style={[styles.row, style]}>
      <Icon name="star" size={size} color={starColor} />
      <Text style={[styles.value, valStyle, { color }]}>{rating}</Text>
    </View>
  )
}

const useStyles = createCardStyles(() => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  value: {
    fontFamily: PLATFORM_FAMILY,
    fontSize: 14,
    lineHeight: undefined,
    fontWeight: '700',
    letterSpacing: 0.28,
    fontVariant: ['tabular-nums'],
  },
}))
