/*
 * Draws the full text of a note in the letters and ink of the card around it. A note without HTML
 * becomes one justified block of text; any other goes to NoteHtml, under a theme whose colours are
 * replaced for this subtree.
 */
import { View } from 'react-native'
import { Text } from '@/kit/Text'
import { ThemeContext, useTheme } from '@/theme/styles'
import { NoteHtml } from '@/views/notes/NoteHtml'
import { type NotePrint, PARAGRAPH_SPACE } from '@/views/notes/note-look'
import { NotePicture } from './NotePicture'

interface NoteInk {
  text: string
  /** Of quotation marks. */
  quiet: string
  line: string
}

interface NoteBodyProps {
  text: string
  richBody: string
  withoutPictures: boolean
  look: Omit<NotePrint, 'textAlign' | 'Picture'>
  ink: NoteInk
}

/** All of the note, as its author has laid it out. */
export function NoteBody({ text, richBody, withoutPictures, look, ink }: NoteBodyProps) {
  const theme = useTheme()
  if (richBody === '') {
    // The text comes from the layout, where each run of white space has already become a single
    // space.
    return (
      <Text style={[theme.fonts.face, look, { color: ink.text, textAlign: 'justify' }]}>
        {text}
      </Text>
    )
  }
  // NoteHtml is handed no colours as props, so the ink reaches it through the theme. The
  // transparent card colour lets the ground of the card show through.
  const colors = {
    ...theme.colors,
    text: ink.text,
    brandText: ink.text,
    subText: ink.quiet,
    entryLine: ink.line,
    card: 'transparent',
  }
  return (
    <ThemeContext value={{ ...theme, colors }}>
      {/* Its first and last paragraph have free space of their own. */}
      <View style={{ marginVertical: -PARAGRAPH_SPACE * look.fontSize }}>
        <NoteHtml
          content={richBody}
          text={text}
          withoutPictures={withoutPictures}
          print={{ ...look, textAlign: 'justify', Picture: NotePicture }}
        />
      </View>
    </ThemeContext>
  )
}
