import { expect, test } from 'vitest'
import type { NoteContent } from '@/types/record'
import { noteHtml } from '@/views/notes/note-content'
import { editableHtml } from './editable-html'

const open = (content: NoteContent, plain = '') => editableHtml(noteHtml(content), plain)

test.each([
  '<p>two  spaces</p><p></p><p>　　第二段 &lt;b&gt; &amp;amp;</p>',
  '<h1>a</h1><h4><strong>d</strong><em>e</em><u>f</u></h4>',
  '<p style="text-align: justify; margin-left: 48px;">a<br>b</p>',
  '<ul><li><p>a</p><ol><li><p>b</p></li></ol></li></ul><blockquote><p>c</p></blockquote>',
  `${'<ul><li><p>a</p>'.repeat(9)}${'</li></ul>'.repeat(9)}`,
  '<p>H<sub>2</sub>O<sup>1</sup></p><pre><code>d\n  e</code></pre><hr>',
  '<p><a href="https://example.com/?a=1&amp;b=2">a</a></p><img src="https://a.example/1.png" alt="1">',
])('what the editor has written opens as it is: %s', async (html) => {
  expect(await open(html)).toBe(html)
})

const block = (text: string, type: string, align: string) => ({
  text,
  type,
  data: { 'text-align': align },
  entityRanges: type === 'atomic' ? [{ offset: 0, length: 1, key: 0 }] : [],
})

test.each<[string, NoteContent, string]>([
  [
    'the form of an early version',
    {
      blocks: [block('a\nb', 'blockquote', 'center'), block(' ', 'atomic', 'right')],
      entityMap: { 0: { type: 'IMAGE', data: { src: 'https://a.example/1.png', width: 90 } } },
    },
    '<blockquote><p style="text-align: center;">a<br>b</p></blockquote>' +
      '<img src="https://a.example/1.png" width="90" style="margin-left: auto; margin-right: 0;">',
  ],
  [
    'a list between two entries of another',
    '<ol><li>a</li><ul><li>b</li></ul><li>c</li></ol>',
    '<ol><li><p>a</p><ul><li><p>b</p></li></ul></li><li><p>c</p></li></ol>',
  ],
  ['nothing but its text', '', 'a &lt; b'],
])('a note opens from %s', async (_, content, html) => {
  expect(await open(content, 'a < b')).toBe(html)
})
