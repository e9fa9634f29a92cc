/*
 * Renders a note's HTML above an input that holds the same HTML. Typing replaces the sample, and
 * the note is rendered again from what was typed.
 */
import { useState } from 'react'
import { Input } from '@/kit/Input'
import { createStyles } from '@/theme/styles'
import { NoteHtml } from '@/views/notes/NoteHtml'
import { Chapter, Specimen } from './Specimen'
import { SENTENCE, TITLE } from './samples'

/**
 * Covers inline marks, a quotation, nested lists, alignment and preformatted lines. The picture's
 * host ends in .invalid, a name reserved never to resolve, so the picture cannot load. The line
 * breaks inside pre are part of the content; indenting them would show.
 */
const noteOf = (title: string, text: string): string =>
  `<h2>${title}</h2>
<p>${text} <strong>${title}</strong>, <em>${title}</em>, <u>${title}</u>, <a href="https://example.com">example.com</a></p>
<blockquote><p>${text}</p></blockquote>
<ul><li>${title}<ol><li>${title}</li><li>${text}</li></ol></li><li>${title}</li></ul>
<p style="text-align: center">${title}</p>
<img src="https://example.invalid/1.png" alt="${title}">
<pre>if (read) {
  write()
}</pre>`

/** Notes as their readers see them. */
export function NoteShowcase() {
  const styles = useStyles()
  // Null means that nothing has been typed yet. A field that was emptied gives an empty string,
  // which ?? keeps, so the sample does not come back.
  const [typed, type] = useState<string | null>(null)
  const html = typed ?? noteOf(TITLE, SENTENCE)
  return (
    <Chapter>
      <Specimen
        name="NoteHtml"
        about="The content of a note, from whomever it comes; try it with HTML of your own"
      >
        <NoteHtml content={html} text={SENTENCE} />
        <Input
          multiline
          style={styles.input}
          value={html}
          onChangeText={type}
          accessibilityLabel="The note’s HTML"
          testID="note-html"
        />
      </Specimen>
    </Chapter>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  input: {
    ...fonts.body,
    height: 160,
    padding: 10,
    borderRadius: 8,
    backgroundColor: colors.entryInner,
  },
}))
