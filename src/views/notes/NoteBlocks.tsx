/*
 * Picks a component for each block of a note by its tag. Quotes and lists hold blocks themselves,
 * so both lead back to NoteBlocks, however deep they nest. The look comes from context and so
 * reaches the inner blocks without being passed down.
 */
import { View } from 'react-native'
import { createStyles } from '@/theme/styles'
import { FramedPage } from './FramedPage'
import { HTMLImage } from './HTMLImage'
import { NoteList } from './NoteList'
import { NoteQuote } from './NoteQuote'
import { NoteText } from './NoteText'
import type { NoteBlock } from './note-blocks'
import { useNoteLook } from './note-look'

/** What stands below each other in a note, in a quote or in an entry of a list. */
export function NoteBlocks({ blocks }: { blocks: readonly NoteBlock[] }) {
  // The position serves as key: when NoteHtml follows the first blocks with the full array, those
  // already drawn keep their place and are not mounted anew.
  return blocks.map((block, index) => <Block key={index} block={block} />)
}

function Block({ block }: { block: NoteBlock }) {
  const styles = useStyles()
  const { withoutPictures, print } = useNoteLook()
  const Picture = print?.Picture ?? HTMLImage
  switch (block.tag) {
    case 'img':
      if (withoutPictures) return null
      return (
        <Picture
          source={{ uri: block.src }}
          alt={block.alt}
          width={block.width}
          style={block.style}
          wrapperStyle={block.wrapperStyle}
        />
      )
    // Pictures being left out is not checked here, since NoteHtml then has the note read with no
    // frames at all.
    case 'iframe':
      return print ? null : <FramedPage page={block} />
    case 'ul':
    // NoteList gets the recursion as a function and so need not import this module, which imports
    // it.
    case 'ol':
      return <NoteList list={block} draw={(blocks) => <NoteBlocks blocks={blocks} />} />
    case 'blockquote':
      return (
        <NoteQuote>
          <NoteBlocks blocks={block.blocks} />
        </NoteQuote>
      )
    case 'hr':
      return <View style={styles.rule} />
    default:
      return <NoteText block={block} />
  }
}

const useStyles = createStyles(({ colors }) => ({
  rule: { marginVertical: 16, borderTopWidth: 1, borderTopColor: colors.entryLine },
}))
