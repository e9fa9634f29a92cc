import type { Editor } from '@tiptap/core'
import { send } from './channel'
import { contentOf } from './html'

/** Writing a long note out takes a moment, which nobody notices between two words. */
const PAUSE_MS = 200
const MOST_MS = 3000

let timer: ReturnType<typeof setTimeout> | undefined
let changedAt = 0

/** Tells the app what there is now, unless it knows. */
export function report(editor: Editor): void {
  if (timer === undefined) return
  clearTimeout(timer)
  timer = undefined
  send({ type: 'content', payload: contentOf(editor.state.doc).content })
}

/** The system may end this page at any time, so the app hears of each change soon. */
export function reportSoon(editor: Editor): void {
  if (timer === undefined) changedAt = Date.now()
  clearTimeout(timer)
  const left = changedAt + MOST_MS - Date.now()
  timer = setTimeout(() => report(editor), Math.min(PAUSE_MS, left))
}
