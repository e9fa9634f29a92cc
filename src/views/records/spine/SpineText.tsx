import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native'
import { Text } from '@/kit/Text'
import { device } from '@/platform/device'
import { SIZE_RATIO } from './shelves'
import type { SpineTextLayout } from './spine-text'
import { turnedFontSize } from './turned-text'
import { legibleColumns } from './upright-text'
import { turnSigns } from './vertical-forms'

/** Smaller print cannot be read; a text too long for it ends in dots. */
const LEAST_TURNED = 5
const LEAST_UPRIGHT = 4

/** Browsers set each line on a whole point, which small print shows, so it is drawn larger there. */
export const FINE = device.os === 'web' ? 4 : 1

interface Props {
  content: SpineTextLayout
  /** Font, colour and glow, which is drawn `FINE` times as large. */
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

/** A sheet in the middle of the text's room. */
const sheet = (room: SpineTextLayout, width: number, height: number): ViewStyle => ({
  position: 'absolute',
  width: width * FINE,
  height: height * FINE,
  left: (room.width - width * FINE) / 2,
  top: (room.height - height * FINE) / 2,
})

const print = (fontSize: number, lineHeight: number): TextStyle => ({
  fontSize: fontSize * FINE,
  lineHeight: lineHeight * FINE,
})

/** From right to left, each with its characters below one another. */
function Columns({ content, style, align }: Required<Props>) {
  const { width, height } = content
  const { columns, fontSize, lineHeight } = legibleColumns(content, LEAST_UPRIGHT)
  const characters = (columns[0] ?? '').split('\n').length
  const size = {
    width: Math.min(width / columns.length, 1.2 * fontSize + 2) * FINE,
    height: Math.min(height, characters * lineHeight + 2) * FINE,
  }
  return (
    <View
      style={[styles.columns, sheet(content, width, height), align === 'bottom' && styles.bottom]}
    >
      {columns.map((column, i) => (
        <Text
          key={i}
          style={[style, styles.column, print(fontSize, lineHeight), size]}
          adjustsFontSizeToFit
          minimumFontScale={0.1}
        >
          {turnSigns(column)}
        </Text>
      ))}
    </View>
  )
}

/** Reads from the top of the spine downwards. */
function TurnedLine({ content, style, align }: Required<Props>) {
  const { columns, maxLines, lineHeight, fontSize, width, height } = content
  const { fontSize: fullSize = 0 } = StyleSheet.flatten(style)
  const size = turnedFontSize(content, fullSize * SIZE_RATIO, LEAST_TURNED)
  return (
    <View style={[styles.turned, sheet(content, height, width)]}>
      <Text
        style={[
          style,
          align === 'bottom' ? styles.lineEnd : styles.lineMiddle,
          print(size, size * (lineHeight / fontSize)),
        ]}
        numberOfLines={maxLines}
      >
        {columns[0]}
      </Text>
    </View>
  )
}

const styles = StyleSheet.create({
  columns: {
    flexDirection: 'row-reverse',
    alignItems: 'center',
    justifyContent: 'center',
    transform: [{ scale: 1 / FINE }],
  },
  bottom: { alignItems: 'flex-end' },
  column: { textAlign: 'center' },
  turned: { justifyContent: 'center', transform: [{ rotate: '90deg' }, { scale: 1 / FINE }] },
  lineMiddle: { textAlign: 'center' },
  lineEnd: { textAlign: 'right' },
})
