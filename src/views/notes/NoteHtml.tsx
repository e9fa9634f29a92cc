import { useDeferredValue, useEffect, useState } from 'react'
import { View } from 'react-native'
import { useComing } from '@/kit/awaited-pictures'
import { Text } from '@/kit/Text'
import { openLink } from '@/platform/links'
import { useTheme } from '@/theme/styles'
import type { NoteContent } from '@/types/record'
import { NoteBlocks } from './NoteBlocks'
import { type NoteBlock, readNote } from './note-blocks'
import { noteHtml } from './note-content'
import { type NoteLook, NoteLookContext, type NotePrint, USUAL_LINE } from './note-look'

interface NoteHtmlProps {
  content: NoteContent
  /** The note's plain text, shown when there is no rich content. */
  text: string
  withoutPictures?: boolean
  /** Gets http(s) and mailto addresses only; by default the system opens them. */
  onLinkPress?: (href: string) => void
  /** Draws it for a poster, in this look. */
  print?: NotePrint
}

interface ReadNote {
  html: string
  mostFrames: number
  blocks: NoteBlock[]
}

/** More than anybody's note has, and no more than a phone can hold. */
const MOST_FRAMES = 10

/** Whoever shows the same note next, has it at once. */
let last: ReadNote | null = null

/** A note as its author has laid it out. It may come from anybody: nothing in it runs. */
export function NoteHtml({
  content,
  text,
  withoutPictures = false,
  onLinkPress = openLink,
  print,
}: NoteHtmlProps) {
  const { fonts } = useTheme()
  const html = noteHtml(content)
  // What a page shows cannot be chosen, so where pictures are left out there are no pages either.
  const mostFrames = withoutPictures && !print ? 0 : MOST_FRAMES
  const [note, setNote] = useState(last)
  const blocks = note?.html === html && note.mostFrames === mostFrames ? note.blocks : null
  const [width, setWidth] = useState(0)

  useEffect(() => {
    let wanted = true
    const show = (read: ReadNote) => {
      if (wanted) setNote(read)
    }
    const read = async () => {
      if (last?.html !== html || last.mostFrames !== mostFrames)
        last = { html, mostFrames, blocks: await readNote(html, { mostFrames }) }
      return last
    }
    read().then(show, (error: unknown) => {
      console.warn('[note content]:', error)
      show({ html, mostFrames, blocks: [] })
    })
    return () => {
      wanted = false
    }
  }, [html, mostFrames])
  useComing(blocks === null)

  const fontSize = print?.fontSize ?? fonts.subtitle.fontSize
  const look: NoteLook = {
    fontSize,
    line: print ? print.lineHeight / fontSize : USUAL_LINE,
    face: fonts.face,
    paragraph: print && { letterSpacing: print.letterSpacing, textAlign: print.textAlign },
    width,
    withoutPictures,
    onLinkPress,
    print,
  }
  return (
    <View onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)} testID="note-content">
      <NoteLookContext value={look}>
        {blocks && blocks.length > 0 && <NoteBody key={html} blocks={blocks} />}
      </NoteLookContext>
      {blocks?.length === 0 && (
        <Text style={{ fontSize, lineHeight: fontSize * look.line, ...look.paragraph }}>
          {text}
        </Text>
      )}
    </View>
  )
}

const FIRST_BLOCKS = 30

/** The beginning of a long note is there at once; the rest follows without holding up the screen. */
function NoteBody({ blocks }: { blocks: readonly NoteBlock[] }) {
  const shown = useDeferredValue(blocks, blocks.slice(0, FIRST_BLOCKS))
  useComing(shown !== blocks)
  return <NoteBlocks blocks={shown} />
}
