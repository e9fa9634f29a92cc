/*
 * Draws one text block as a single Text with its runs nested inside, so that they wrap together as
 * one paragraph. NoteText settles size, spacing and alignment from the tag and the note's look;
 * Piece adds what differs in a run and makes links tappable.
 */
import { Text as NativeText, type TextStyle, View } from 'react-native'
import { Text } from '@/kit/Text'
import { device } from '@/platform/device'
import { createStyles } from '@/theme/styles'
import type { Run, TextBlock, TextTag } from './note-blocks'
import { PARAGRAPH_SPACE, useNoteLook } from './note-look'

/**
 * iOS has no font by the generic name monospace, so it needs a real one.
 */
const MONOSPACE = device.os === 'ios' ? 'Menlo' : 'monospace'

/** Sizes against the text around. */
const SIZES: Record<TextTag, number> = {
  p: 1,
  pre: 0.85,
  h1: 1.6,
  h2: 1.4,
  h3: 1.2,
  h4: 1.1,
  h5: 1,
  h6: 1,
}

/**
 * Against the size of the block, not of the note: in a block of size 20 such a run has 15.
 */
const SMALL = 0.75

/** A paragraph, a heading, or text that keeps its spaces. */
export function NoteText({ block }: { block: TextBlock }) {
  const styles = useStyles()
  const look = useNoteLook()
  const { tag, runs, align, indent } = block
  const isHeading = tag !== 'p' && tag !== 'pre'
  // Line height grows with this size, but the margins below use the note's: at 16, an h2 has size
  // 22.4, line height 30.24 and margins of 9.6.
  const fontSize = look.fontSize * SIZES[tag]
  // Later styles win, so the block's own alignment overrides that of a poster. An indent takes at
  // most a third of the width, and none until the first layout has measured it.
  const text = (
    <Text
      accessibilityRole={isHeading ? 'header' : undefined}
      style={[
        look.face,
        tag === 'p' && look.paragraph,
        align && { textAlign: align },
        { fontSize, lineHeight: fontSize * (isHeading ? 1.35 : look.line) },
        tag !== 'pre' && { marginVertical: look.fontSize * (isHeading ? 0.6 : PARAGRAPH_SPACE) },
        indent !== undefined && { marginLeft: Math.min(indent, look.width / 3) },
        isHeading && styles.heading,
        tag === 'pre' && styles.code,
      ]}
    >
      {/* A line without text is as high as one with it. */}
      {runs.length === 0
        ? ' '
        : runs.map((run, index) => <Piece key={index} run={run} size={fontSize} />)}
    </Text>
  )
  return tag === 'pre' ? <View style={styles.codeBox}>{text}</View> : text
}

/**
 * Both decorations share one style property, so a run with both needs the combined value; two
 * separate styles would leave only the last.
 */
function lineOf({ underline, strike }: Run): TextStyle['textDecorationLine'] {
  if (underline) return strike ? 'underline line-through' : 'underline'
  return strike ? 'line-through' : undefined
}

function Piece({ run, size }: { run: Run; size: number }) {
  const styles = useStyles()
  const { onLinkPress, print } = useNoteLook()
  const { text, bold, italic, code, small, href } = run
  const line = lineOf(run)
  // Only keys that are needed are set, because the check for an empty style below counts them.
  // Bold has three states: undefined inherits, while false sets normal weight, which matters
  // inside a bold heading.
  const style: TextStyle = {
    ...(bold !== undefined && { fontWeight: bold ? 'bold' : 'normal' }),
    ...(italic && { fontStyle: 'italic' }),
    ...(code && { fontFamily: MONOSPACE }),
    ...(small && { fontSize: size * SMALL }),
    ...(line && { textDecorationLine: line }),
  }
  // On a poster nothing can be tapped, so a link there is drawn like any other run.
  if (!href || print) {
    // A run without a style of its own goes into the surrounding Text as a bare string.
    if (Object.keys(style).length === 0) return text
    return (
      <NativeText allowFontScaling={false} style={style}>
        {text}
      </NativeText>
    )
  }
  return (
    <NativeText
      allowFontScaling={false}
      style={[styles.link, style]}
      onPress={() => onLinkPress(href)}
      accessibilityRole="link"
      testID="note-link"
    >
      {text}
    </NativeText>
  )
}

const useStyles = createStyles(({ colors }) => ({
  heading: { fontWeight: 'bold' },
  codeBox: {
    marginVertical: 12,
    paddingHorizontal: 12,
    paddingVertical: 10,
    borderRadius: 6,
    borderWidth: 1,
    borderColor: '#333',
    // Its text is light in both themes.
    backgroundColor: '#1e1e1e',
    overflow: 'hidden',
  },
  code: { fontFamily: MONOSPACE, color: '#e0e0e0' },
  link: { color: colors.brandText, textDecorationLine: 'underline' },
}))
