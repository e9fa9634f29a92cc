import { View } from 'react-native'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { HTMLImage } from './HTMLImage'
import { NoteFrame } from './NoteFrame'
import { NoteList } from './NoteList'
import { NoteQuote } from './NoteQuote'
import { NoteText } from './NoteText'
import type { NoteBlock } from './note-blocks'
import { useNoteLook } from './note-look'

/** What stands below each other in a note, in a quote or in an entry of a list. */
export function NoteBlocks({ blocks }: { blocks: readonly NoteBlock[] }) {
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
    case 'iframe':
      if (print) return null
      return (
        <View style={styles.frame}>
          <NoteFrame source={block.source} width={block.width} height={block.height} />
          {'uri' in block.source && <PageLink uri={block.source.uri} />}
        </View>
      )
    case 'ul':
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

/** A page that needs its scripts shows little here. */
function PageLink({ uri }: { uri: string }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const { onLinkPress } = useNoteLook()
  return (
    <Press
      style={styles.pageLink}
      onPress={() => onLinkPress(uri)}
      accessibilityRole="link"
      testID="note-page-link"
    >
      <Text style={styles.address} numberOfLines={1}>
        {uri}
      </Text>
      <Icon name="open-in-new" size={16} color={colors.brandText} />
    </Press>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  rule: { marginVertical: 16, borderTopWidth: 1, borderTopColor: colors.entryLine },
  frame: { marginVertical: 10 },
  pageLink: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6 },
  address: { ...fonts.body, flexShrink: 1, color: colors.brandText },
}))
