import { type StyleProp, View, type ViewStyle } from 'react-native'
import { px } from './units'

interface RuleProps {
  color: string
  edge?: 'top' | 'bottom' | 'left'
  /** Its thickness. */
  size?: number
  style?: StyleProp<ViewStyle>
}

/** A line along an edge of the box around it, which takes no room there. */
export function Rule({ color, edge = 'bottom', size = px(0.5), style }: RuleProps) {
  const place: ViewStyle =
    edge === 'left'
      ? { top: 0, bottom: 0, left: 0, width: size }
      : { left: 0, right: 0, [edge]: 0, height: size }
  return <View style={[{ position: 'absolute', backgroundColor: color }, place, style]} />
}
