/*
 * Turns what the editor's page tells about the selection into a set of tokens, and the set into
 * flags for the buttons. Both derive functions parse their argument first, so they take raw
 * payloads as well as finished sets. `toggleFormat` and `setAlign` work out the set expected after
 * a press; they return a new one, so React sees the change and the old set stays as it was.
 */
import type { IconName } from '@/constants/icon-name'
import type { Align } from '@/views/notes/note-css'

export type HeadingLevel = 1 | 2 | 3 | 4
export type FontStyle = 'bold' | 'italic' | 'underline'
export type ListKind = 'bulletList' | 'orderedList'

interface TextStyleState {
  h1Active: boolean
  h2Active: boolean
  h3Active: boolean
  h4Active: boolean
  boldActive: boolean
  italicActive: boolean
  underlineActive: boolean
  anyHeadingActive: boolean
  /**
   * True whenever no heading is on, so it holds for text in a list too.
   */
  paragraphActive: boolean
  /** Something in the panel is on. */
  entryActive: boolean
}

interface ParagraphStyleState {
  activeAlign: Align
  entryIcon: IconName
  bulletActive: boolean
  orderedActive: boolean
  entryActive: boolean
}

/** The formats at the selection, by the names that the editor's page gives them. */
export type Tokens = ReadonlySet<string>

/**
 * 'h2|bold|' gives h2 and bold, as empty parts are dropped. A set comes back as it is, not as a
 * copy; undefined, null and other kinds of values give an empty set.
 */
export function parseEditorFormatPayload(payload: unknown = ''): Tokens {
  if (payload instanceof Set) return payload
  if (Array.isArray(payload)) return new Set(payload.filter(Boolean))
  return new Set(typeof payload === 'string' ? payload.split('|').filter(Boolean) : [])
}

export function deriveTextStyleState(payload?: unknown): TextStyleState {
  const tokens = parseEditorFormatPayload(payload)
  // The names must stand in the order of the flags, since the result is taken apart by position.
  const [h1Active, h2Active, h3Active, h4Active] = ['h1', 'h2', 'h3', 'h4'].map((token) =>
    tokens.has(token),
  ) as [boolean, boolean, boolean, boolean]
  const boldActive = tokens.has('bold')
  const italicActive = tokens.has('italic')
  const underlineActive = tokens.has('underline')
  const anyHeadingActive = h1Active || h2Active || h3Active || h4Active
  return {
    h1Active,
    h2Active,
    h3Active,
    h4Active,
    boldActive,
    italicActive,
    underlineActive,
    anyHeadingActive,
    paragraphActive: !anyHeadingActive,
    entryActive: anyHeadingActive || boldActive || italicActive || underlineActive,
  }
}

/**
 * The order decides when several are set: with alignCenter and alignRight, center wins. Left has
 * no token; it is what remains when none of these is found.
 */
const ALIGN_TOKENS = [
  ['alignCenter', 'center'],
  ['alignRight', 'right'],
  ['alignJustify', 'justify'],
] as const

export function deriveParagraphStyleState(payload?: unknown): ParagraphStyleState {
  const tokens = parseEditorFormatPayload(payload)
  const activeAlign = ALIGN_TOKENS.find(([token]) => tokens.has(token))?.[1] ?? 'left'
  const bulletActive = tokens.has('bulletList')
  const orderedActive = tokens.has('orderedList')
  return {
    activeAlign,
    entryIcon: `format-align-${activeAlign}`,
    bulletActive,
    orderedActive,
    entryActive: activeAlign !== 'left' || bulletActive || orderedActive,
  }
}

/** Of each of these groups at most one format is on. */
const GROUPS = [
  ['h1', 'h2', 'h3', 'h4'],
  ['bulletList', 'orderedList'],
]

/** The formats after a press, until the page tells them. */
export function toggleFormat(tokens: Tokens, token: string): Tokens {
  // A token outside the groups is a group of its own. With h1 and bold set, h3 removes h1 and
  // keeps bold, while h1 pressed again is removed and not added back.
  const others = GROUPS.find((group) => group.includes(token)) ?? [token]
  const next = new Set([...tokens].filter((other) => !others.includes(other)))
  if (!tokens.has(token)) next.add(token)
  return next
}

export function setAlign(tokens: Tokens, align: Align): Tokens {
  // 'left' finds no token here, so it only removes the other alignments.
  const token = ALIGN_TOKENS.find(([, name]) => name === align)?.[0]
  const next = [...tokens].filter((other) => !ALIGN_TOKENS.some(([name]) => name === other))
  return new Set(token ? [...next, token] : next)
}
