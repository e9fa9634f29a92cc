/*
 * Keeps a copy of the page's formats and undo steps for the buttons. Events from the page set the
 * copy; a press goes through `apply`, which asks the page for leave, changes the copy at once and
 * then sends the command. The next `format` event replaces that guess with what the page says.
 */
import { useEffect, useState } from 'react'
import type { Align } from '@/views/notes/note-css'
import { EditorProxy } from './bridge'
import {
  type FontStyle,
  type HeadingLevel,
  type ListKind,
  parseEditorFormatPayload,
  setAlign,
  type Tokens,
  toggleFormat,
} from './format-state'

/** Sends a command whose answer nobody waits for. */
export function command(method: string, ...args: unknown[]): void {
  // Without an editor the whole chain stops at `?.`, and the command is dropped silently.
  EditorProxy.current?.trigger(method, ...args).catch((error: unknown) => {
    console.warn(`[editor ${method}]:`, error)
  })
}

async function canToggle(args: readonly unknown[]): Promise<boolean> {
  try {
    return (await EditorProxy.current?.trigger('canToggle', ...args)) === true
  } catch {
    // Without an answer nothing is changed.
    return false
  }
}

const NO_FORMATS = parseEditorFormatPayload()
const NO_STEPS = { undo: false, redo: false }

/** The formats and steps of the editor's page, and the way to change them. */
export function useFormats() {
  const [tokens, setTokens] = useState(NO_FORMATS)
  const [steps, setSteps] = useState(NO_STEPS)

  useEffect(() => {
    // The editor is looked up once, on mount. If there is none yet, no listener is added and the
    // state keeps its defaults.
    const editor = EditorProxy.current
    if (!editor) return
    const id = editor.addListener((event) => {
      if (event.type === 'format') setTokens(parseEditorFormatPayload(event.payload))
      // `NO_STEPS` comes first, so a payload with only `undo` sets `redo` to false.
      if (event.type === 'transaction') setSteps({ ...NO_STEPS, ...event.payload })
    })
    // The page then tells both anew.
    command('getFormat')
    return () => editor.removeListener(id)
  }, [])

  const apply = async (
    method: 'inline' | 'block',
    args: readonly unknown[],
    change: (tokens: Tokens) => Tokens = (same) => same,
  ) => {
    if (!(await canToggle(args))) return
    // The updater gets the tokens of this moment, so formats that came in while waiting for the
    // answer are not lost.
    setTokens(change)
    command(method, ...args)
  }
  const toggle = (token: string) => (now: Tokens) => toggleFormat(now, token)

  return {
    tokens,
    steps,
    heading: (level: HeadingLevel) => apply('inline', ['Heading', level], toggle(`h${level}`)),
    font: (style: FontStyle) => apply('inline', ['Font', style], toggle(style)),
    align: (align: Align) => apply('inline', ['Align', align], (now) => setAlign(now, align)),
    list: (kind: ListKind) => apply('block', ['List', kind], toggle(kind)),
    // Indenting has no token, so `change` keeps its default and the set stays the same.
    indent: (way: 'indent' | 'outdent') => apply('block', ['Indent', way]),
    quote: () => apply('block', ['BlockQuote'], toggle('blockQuote')),
  }
}

export type Formats = ReturnType<typeof useFormats>
