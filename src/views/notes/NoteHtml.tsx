import { useDeferredValue, useEffect, useState } from 'react'
import { View } from 'react-native'
import { Text } from '@/kit/Text'
import { openLink } from '@/platform/links'
import { useTheme } from '@/theme/styles'
import type { NoteContent } from '@/types/record'
import { NoteBlocks } from './NoteBlocks'
import { type NoteBlock, readNote } from './note-blocks'
import { noteHtml } from './note-content'
import { type NoteLook, NoteLookContext } from './note-look'

interface NoteHtmlProps {
  content: NoteContent
  /** The note's plain text, shown when there is no rich content. */
  text: string
  withoutPictures?: boolean
  /** Gets http(s) and mailto addresses only; by default the system opens them. */
  onLinkPress?: (href: string) => void
}

/** A note as its author has laid it out. It may come from anybody: nothing in it runs. */
export function NoteHtml({
  content,
  text,
  withoutPictures = false,
  onLinkPress = openLink,
}: NoteHtmlProps) {
  const { fonts } = useTheme()
  const html = noteHtml(content)
  const [note, setNote] = useState<{ html: string; blocks: NoteBlock[] } | null>(null)
  const [width, setWidth] = useState(0)

  useEffect(() => {
    let wanted = true
    const show = (blocks: NoteBlock[]) => {
      if (wanted) setNote({ html, blocks })
    }
    readNote(html).then(show, (error: unknown) => {
      console.warn('[note content]:', error)
      show([])
    })
    return () => {
      wanted = false
    }
  }, [html])

  const look: NoteLook = {
    fontSize: fonts.subtitle.fontSize ?? 14,
    face: fonts.face,
    width,
    withoutPictures,
    onLinkPress,
  }
  return (
    <View onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)} testID="note-content">
      <NoteLookContext value={look}>
        {note?.html === html && note.blocks.length > 0 && (
          <NoteBody key={html} blocks={note.blocks} />
        )}
      </NoteLookContext>
      {note?.html === html && note.blocks.length === 0 && (
        <Text style={{ fontSize: look.fontSize, lineHeight: look.fontSize * 1.6 }}>{text}</Text>
      )}
    </View>
  )
}

const FIRST_BLOCKS = 30

/** The beginning of a long note is there at once; the rest follows without holding up the screen. */
function NoteBody({ blocks }: { blocks: readonly NoteBlock[] }) {
  return <NoteBlocks blocks={useDeferredValue(blocks, blocks.slice(0, FIRST_BLOCKS))} />
}
