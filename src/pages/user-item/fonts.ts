import type { TextStyle } from 'react-native'

const lineRatio = ({ fontSize = 14, lineHeight = fontSize * 1.2 }: TextStyle): number =>
  lineHeight / fontSize

/** A size larger: the detail page is for reading. */
export function detailFont(font: TextStyle): TextStyle {
  const fontSize = (font.fontSize ?? 14) + 1
  return { ...font, fontSize, lineHeight: lineRatio(font) * fontSize }
}

/** Smaller where its lines would be higher than the limit. */
export function fitFont(font: TextStyle, limit: number): TextStyle {
  if ((font.lineHeight ?? 0) <= limit) return font
  const ratio = lineRatio(font)
  const fontSize = Math.floor(limit / ratio)
  return { ...font, fontSize, lineHeight: fontSize * ratio }
}
