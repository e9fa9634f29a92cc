import './old-web-views'
import { Editor } from '@tiptap/core'
import { redoDepth, undoDepth } from '@tiptap/pm/history'
import { framed, onRequest, type Request, send } from './channel'
import { activeFormats } from './formats'
import { readPasted, readPastedText } from './html'
import { methods } from './methods'
import { report, reportSoon } from './report'
import { extensions } from './schema'

let lastFormats = ''

function reportFormats(editor: Editor): void {
  const payload = activeFormats(editor)
  if (payload === lastFormats) return
  lastFormats = payload
  send({ type: 'format', payload })
}

function reportSteps({ state }: Editor): void {
  send({ type: 'transaction', payload: { undo: undoDepth(state) > 0, redo: redoDepth(state) > 0 } })
}

/** A hint stands in an empty note only. */
const showHint = (editor: Editor): void => {
  editor.view.dom.classList.toggle('hint', editor.isEmpty)
}

// Before the first request comes; a phone's web view has marked the page already.
if (window.location.hash === '#dark') document.documentElement.classList.add('dark')

// The web view itself does not scroll.
const page = document.createElement('main')
document.body.append(page)

const editor = new Editor({
  element: page,
  extensions,
  injectCSS: false,
  // Signs at the beginning of a line stay what was typed.
  enableInputRules: false,
  enablePasteRules: false,
  editorProps: {
    attributes: { role: 'textbox', 'aria-multiline': 'true', 'data-testid': 'note-text' },
    scrollThreshold: 24,
    scrollMargin: 48,
    transformPastedHTML: readPasted,
    clipboardTextParser: readPastedText,
  },
  onTransaction: ({ editor, transaction }) => {
    if (transaction.docChanged) {
      reportSoon(editor)
      reportSteps(editor)
      showHint(editor)
    }
    reportFormats(editor)
  },
  onFocus: () => send({ type: 'focus', payload: true }),
  onBlur: () => send({ type: 'focus', payload: false }),
})

function answer({ messageId, method, args }: Request): void {
  let payload: unknown = null
  try {
    payload = methods.get(method)?.(editor, ...(args as never[])) ?? null
  } catch (error) {
    console.error(`[${method}]:`, error)
  }
  send({ type: 'response', messageId, payload })
  // A toolbar that has just come asks for the formats and then follows the events.
  if (method === 'getFormat') {
    lastFormats = '-'
    reportFormats(editor)
    reportSteps(editor)
  }
}

// The keyboard takes half of the page, often the half in which one writes.
window.addEventListener('resize', () => {
  if (editor.isFocused) editor.commands.scrollIntoView()
})

document.addEventListener('visibilitychange', () => report(editor))

// A press that comes before the browser has drawn this page goes to the frame, and leaves the text without focus.
if (framed) window.addEventListener('focus', () => editor.view.focus(), { once: true })

// What is dropped beside the text would open in the place of the page.
for (const type of ['dragover', 'drop']) {
  window.addEventListener(type, (event) => event.preventDefault())
}

showHint(editor)
onRequest(answer)
send({ type: 'ready' })
