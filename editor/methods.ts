import type { Editor } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import { Slice } from '@tiptap/pm/model'
import { Selection } from '@tiptap/pm/state'
import { cssFamily } from '../src/platform/css-family'
import { addFont } from './font'
import { activeFormats, canChange, change } from './formats'
import { contentOf, readHtml, textLines } from './html'
import { report } from './report'

function setContent(editor: Editor, html: string): void {
  const { doc, tr } = editor.state
  // What the app shows is the beginning: undo must not lead behind it.
  tr.replaceWith(0, doc.content.size, readHtml(editor, html).content).setMeta('addToHistory', false)
  editor.view.dispatch(tr.setSelection(Selection.atStart(tr.doc)))
}

/** Puts blocks behind the cursor and the cursor behind them; selected text and pictures stay. */
function insert(editor: Editor, html: string): void {
  const { tr, schema } = editor.state
  const { to } = tr.selection
  const sizeBehind = tr.doc.content.size - to
  tr.replaceRange(to, to, new Slice(readHtml(editor, html).content, 0, 0))
  const behind = tr.doc.resolve(Math.max(0, tr.doc.content.size - sizeBehind))
  // A selected picture would give way to the next letter, so the cursor needs a text to stand in.
  const text = Selection.findFrom(behind, 1, true)
  if (!text) tr.insert(tr.doc.content.size, schema.nodes.paragraph.create())
  tr.setSelection(text ?? Selection.atEnd(tr.doc))
  editor.view.dispatch(closeHistory(tr).scrollIntoView())
}

interface Look {
  dark: boolean
  language: string
  /** Stands in an empty note, and is what a screen reader calls the field. */
  hint: string
  /** The family that the user chose; none for the platform's own. */
  font?: string
}

function dress(editor: Editor, { dark, language, hint, font }: Look): void {
  const { classList, style } = document.documentElement
  classList.toggle('dark', dark)
  if (font) style.setProperty('--font', cssFamily(font))
  else style.removeProperty('--font')
  // The language decides which form of a Chinese character is drawn.
  document.documentElement.lang = language
  editor.view.dom.dataset.hint = hint
  editor.view.dom.setAttribute('aria-label', hint)
}

function blur(editor: Editor): void {
  editor.view.dom.blur()
  // The app may be about to close the page.
  report(editor)
}

type Method = (editor: Editor, ...args: never[]) => unknown

/** What the app can ask of the page. */
export const methods = new Map<string, Method>([
  ['setContent', setContent],
  ['insert', insert],
  ['dress', dress],
  [
    'addFont',
    (_editor, family: string, size: number, at: number, part: string) =>
      addFont(family, size, at, part),
  ],
  ['getContent', (editor) => contentOf(editor.state.doc)],
  // What `getContent` answers as long as nobody has changed this HTML.
  ['readContent', (editor, html: string) => contentOf(readHtml(editor, html))],
  ['focus', (editor) => editor.view.focus()],
  ['blur', blur],
  ['canToggle', (editor, ...args) => canChange(editor, args)],
  ['inline', (editor, ...args) => change(editor, args)],
  ['block', (editor, ...args) => change(editor, args)],
  [
    'transaction',
    (editor, step: 'undo' | 'redo') =>
      step === 'undo' ? editor.commands.undo() : editor.commands.redo(),
  ],
  ['getFormat', activeFormats],
  ['getText', (editor) => textLines(editor.state.doc).join('\n')],
  ['getLength', (editor) => textLines(editor.state.doc).join('').length],
  ['getLines', (editor) => textLines(editor.state.doc)],
  ['getLine', (editor) => editor.state.selection.$from.parent.textContent],
  ['getLeaf', (editor) => editor.state.selection.$from.nodeBefore?.textContent ?? ''],
  ['getBounds', (editor) => editor.view.coordsAtPos(editor.state.selection.from)],
  [
    'getSelection',
    ({ state }) => ({
      index: state.selection.from,
      length: state.selection.to - state.selection.from,
    }),
  ],
])
