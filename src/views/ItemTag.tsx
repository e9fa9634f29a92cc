import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native'
import { Text } from '@/kit/Text'
import { useBadgeStyles } from './badge-styles'

interface ItemTagProps {
  title: string
  /** Leaves the ground behind the outline clear. */
  theme?: boolean
  style?: StyleProp<ViewStyle>
  contentStyle?: StyleProp<TextStyle>
}

export function ItemTag({ title, theme = false, style, contentStyle }: ItemTagProps) {
  const styles = useBadgeStyles()
  return (
    <View style={[styles.badge, !theme && styles.filled, style]}>
      <Text style={[styles.text, contentStyle]} numberOfLines={1}>
        {title}
      </Text>
    </View>
  )
}
