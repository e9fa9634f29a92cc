/*
 * Draws the text of a spine in one of two ways, chosen by content.vertical: characters stacked in
 * columns, or text turned by a quarter. The layout arrives finished, and the outer View takes
 * exactly its width and height. Both ways put their own font size after the caller's style, so a
 * size given there never wins. Touches pass through to what lies beneath.
 */
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native'
import { Text } from '@/components/Text'
import { SIZE_RATIO } from './shelves'
import type { SpineTextLayout } from './spine-text'
import { turnedFontSize } from './turned-text'

interface Props {
  content: SpineTextLayout
  /** Font and colour. */
  style: StyleProp<TextStyle>
  align?: 'center' | 'bottom'
}

/** Title or author on a spine. The spine speaks for it. */
export function SpineText({ content, style, align = 'center' }: Props) {
  const Kind = content.vertical ? Columns : TurnedLine
  return (
    <View style={{ width: content.width, height: content.height }} pointerEvents="none" aria-hidden>
      <Kind content={content} style={style} align={align} />
    </View>
  )
}

/** From right to left, each with its characters below one another. */
function Columns({ content, style, align }: Required<Props>) {
  const { columns, fontSize, lineHeight, width, height } = content
  // The first column alone sets the height that all of them get; an empty layout still counts as
  // one line.
  const characters = (columns[0] ?? '').split('\n').length
  // A column takes its share of the width but no more than its characters need: two columns in a
  // width of 30 at font size 10 get min(15, 14) = 14 each.
  const size: TextStyle = {
    fontSize,
    lineHeight,
    width: Math.min(width / columns.length, 1.2 * fontSize + 2),
    height: Math.min(height, characters * lineHeight + 2),
  }
  return (
    <View style={[styles.columns, align === 'bottom' && styles.bottom]}>
      {columns.map((column, i) => (
        <Text
          key={i}
          style={[style, styles.column, size]}
          adjustsFontSizeToFit
          minimumFontScale={0.1}
        >
          {column}
        </Text>
      ))}
    </View>
  )
}

/** Reads from the top of the spine downwards. */
function TurnedLine({ content, style, align }: Required<Props>) {
  const { columns, maxLines, lineHeight, fontSize, width, height } = content
  const { fontSize: fullSize = 0 } = StyleSheet.flatten(style)
  const size = turnedFontSize(content, fullSize * SIZE_RATIO, LEAST_SIZE)
  // The box is laid out with its sides swapped and moved so that both centres meet, because the
  // turn goes round the centre. For a spine of 20 by 100 it is 100 by 20 at left -40 and top 40,
  // and once turned it covers the spine exactly.
  return (
    <View
      style={[
        styles.turned,
        { width: height, height: width, left: (width - height) / 2, top: (height - width) / 2 },
      ]}
    >
      <Text
        style={[
          style,
          align === 'bottom' ? styles.lineEnd : styles.lineMiddle,
          { fontSize: size, lineHeight: size * (lineHeight / fontSize) },
        ]}
        numberOfLines={maxLines}
      >
        {columns[0]}
      </Text>
    </View>
  )
}

/** Smaller print cannot be read; a title too long for it ends in dots. */
const LEAST_SIZE = 5

const styles = StyleSheet.create({
  columns: {
    flex: 1,
    flexDirection: 'row-reverse',
    alignItems: 'center',
    justifyContent: 'center',
  },
  bottom: { alignItems: 'flex-end' },
  column: { textAlign: 'center' },
  turned: { position: 'absolute', justifyContent: 'center', transform: [{ rotate: '90deg' }] },
  lineMiddle: { textAlign: 'center' },
  lineEnd: { textAlign: 'right' },
})
