import type { TextStyle } from 'react-native'

const lineRatio = ({ fontSize = 14, lineHeight = fontSize * 1.2 }: TextStyle): number =>
  lineHeight / fontSize

/** A size larger: the detail page is for reading. */
export function detailFont(font: TextStyle): TextStyle {
  const fontSize = (font.fontSize ?? 14) + 1
  return { ...font, fontSize, lineHeight: lineRatio(font) * fontSize }
}

/** Of a bold digit, as a share of the font size. */
const DIGIT_WIDTH = 0.62

interface Room {
  width: number
  height: number
}

/** Smaller where a line of so many digits would not fit into its room. */
export function fitFont(font: TextStyle, digits: number, { width, height }: Room): TextStyle {
  const ratio = lineRatio(font)
  const most = Math.min(height / ratio, width / (digits * DIGIT_WIDTH))
  if ((font.fontSize ?? 0) <= most) return font
  const fontSize = Math.floor(most)
  return { ...font, fontSize, lineHeight: fontSize * ratio }
}
