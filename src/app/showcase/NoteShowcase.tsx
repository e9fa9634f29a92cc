import { useState } from 'react'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { Input } from '@/kit/Input'
import { createStyles } from '@/theme/styles'
import { NoteHtml } from '@/views/notes/NoteHtml'
import { Chapter, Specimen } from './Specimen'
import { SENTENCE, TITLES } from './samples'

const HTML: Words = { en: 'The note’s HTML', zh_cn: '笔记的 HTML', zh_tw: '筆記的 HTML' }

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
  const say = useOwnWords()
  const [typed, type] = useState<string | null>(null)
  const html = typed ?? noteOf(say(TITLES.short), say(SENTENCE))
  return (
    <Chapter>
      <Specimen
        name="NoteHtml"
        about={{
          en: 'The content of a note, from whomever it comes; try it with HTML of your own',
          zh_cn: '显示任何来源的笔记内容；可输入 HTML 试试',
          zh_tw: '顯示任何來源的筆記內容；可輸入 HTML 試試',
        }}
      >
        <NoteHtml content={html} text={say(SENTENCE)} />
        <Input
          multiline
          style={styles.input}
          value={html}
          onChangeText={type}
          accessibilityLabel={say(HTML)}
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
