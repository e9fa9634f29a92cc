import { StyleSheet, type TextProps } from 'react-native'
import { Text } from '@/kit/Text'
import { isLongText } from '@/utils/text'
import { shareCardWidth } from './units'

interface FitTextProps extends TextProps {
  numberOfLines: number
  /** The smallest size, as a share of the style's. */
  minimumFontScale: number
}

/** A text without a width of its own spans the card between its margins. */
const SPAN = 0.8 * shareCardWidth

/** Text that shrinks until it fits into its lines; what is still too long is cut. */
export function FitText({ minimumFontScale, ...props }: FitTextProps) {
  const { fontSize = 0, width } = StyleSheet.flatten(props.style) ?? {}
  const least = fontSize * minimumFontScale
  const room = ((typeof width === 'number' ? width : SPAN) / least) * props.numberOfLines
  // The phones know no smallest size: they would write a very long title in tiny letters.
  const isCut = typeof props.children === 'string' && isLongText(props.children, room)
  if (isCut) return <Text {...props} style={[props.style, { fontSize: least }]} />
  return <Text adjustsFontSizeToFit {...props} />
}
