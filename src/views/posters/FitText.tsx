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

const STEP = 0.04

/** Text that shrinks until it fits into its lines; what is still too long is cut. */
export function FitText({ minimumFontScale: least, ...props }: FitTextProps) {
  const { children, numberOfLines } = props
  const { fontSize = 0, lineHeight = 0, width } = StyleSheet.flatten(props.style) ?? {}
  const span = typeof width === 'number' ? width : SPAN
  const isCut = (share: number) =>
    typeof children === 'string' &&
    isLongText(children, (span / (fontSize * share)) * numberOfLines)
  let share = 1
  while (share > least && isCut(share)) share = Math.max(share - STEP, least)
  // The phones shrink the letters alone: the lines would stand far apart.
  const lines = share < 1 && lineHeight > 0 && { lineHeight: lineHeight * share }
  // Nor do they know a smallest size: they would write a very long title in tiny letters.
  const letters = isCut(least) && { fontSize: fontSize * least }
  return <Text adjustsFontSizeToFit={!letters} {...props} style={[props.style, lines, letters]} />
}
