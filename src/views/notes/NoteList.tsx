/*
 * Lays out each entry of a list as a row: its sign, then its blocks, which the caller's draw
 * function renders. Dot and Count take font size and line height from the note's look, so that the
 * sign stands level with the first line of a paragraph beside it.
 */
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { ListBlock, NoteBlock } from './note-blocks'
import { PARAGRAPH_SPACE, useNoteLook } from './note-look'

/** A list with dots or with numbers, which count every entry from 1. */
export function NoteList({
  list: { tag, items },
  draw,
}: {
  list: ListBlock
  draw: (blocks: readonly NoteBlock[]) => ReactNode
}) {
  const styles = useStyles()
  // An unmarked entry has no sign but still uses up its number: if the second of three is
  // unmarked, an ol shows 1. and 3.
  return (
    <View>
      {items.map(({ marked, blocks }, index) => (
        <View key={index} style={styles.row}>
          {marked && (tag === 'ol' ? <Count at={index + 1} /> : <Dot />)}
          <View style={styles.content}>{draw(blocks)}</View>
        </View>
      ))}
    </View>
  )
}

/**
 * The top margin is the paragraph's own space plus half a line, less half the dot, which centres
 * it on the first line. At font size 16 the dot is 16 / 2.8 = 5.7, rounded to 6.
 */
function Dot() {
  const styles = useStyles()
  const { fontSize, line } = useNoteLook()
  // Parts of a point would make it oval.
  const size = Math.round(fontSize / 2.8)
  return (
    <View
      style={[
        styles.dot,
        {
          width: size,
          height: size,
          borderRadius: size / 2,
          marginTop: fontSize * (PARAGRAPH_SPACE + line / 2) - size / 2,
        },
      ]}
    />
  )
}

function Count({ at }: { at: number }) {
  const styles = useStyles()
  const { fontSize, line, face } = useNoteLook()
  // The same line height and top margin as a p has in NoteText; change them together, or the
  // number slips off its line.
  const place = { fontSize, lineHeight: fontSize * line, marginTop: fontSize * PARAGRAPH_SPACE }
  return <Text style={[face, styles.count, place]}>{`${at}.`}</Text>
}

const useStyles = createStyles(({ colors }) => ({
  row: { flexDirection: 'row' },
  content: { flex: 1 },
  dot: { marginRight: 10, backgroundColor: colors.text },
  count: { marginRight: 5 },
}))
