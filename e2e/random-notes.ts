import type { NoteBlock, TextBlock } from '../src/views/notes/note-blocks.js'

const STYLES = [
  'text-align: center',
  'text-align:right',
  'text-align: justify; margin-left: 200px',
  'margin-left: 40px',
  'font-weight: bold',
  'font-weight: 400',
  'font-style: italic; color: red',
  'text-decoration: underline',
]
const TEXTS = [
  '字',
  ' x ',
  'two  spaces',
  '&lt;b&gt; &amp;',
  '\u3000\u3000段',
  'a\n  line',
  '1&nbsp;2',
]
const INLINE = 'b strong i em u ins s del code sub sup small span cite font mark a'.split(' ')
const PICTURES = [
  '',
  'width="50%" alt="A &quot;b&quot;"',
  'width=""',
  'style="width: 90px; margin: 0 auto"',
  'containerstyle="border-radius: 9px; margin-left: auto" wrapperstyle="margin-top: 4px"',
]
const FRAMES = [
  'src="https://videos.example/1" width="300"',
  'srcdoc="&lt;p&gt;page&lt;/p&gt;" height="90"',
]

/** Notes as other editors and former versions have left them, always the same ones. */
export function randomNotes(count: number): string[] {
  let seed = 1
  const below = (most: number): number => {
    seed = (seed * 1103515245 + 12345) % 2 ** 31
    return Math.floor((seed / 2 ** 31) * most)
  }
  const pick = (list: readonly string[]): string => list[below(list.length)] ?? ''
  const some = (most: number, make: () => string): string =>
    Array.from({ length: below(most + 1) }, make).join('')
  const style = (): string => (below(3) === 0 ? ` style="${pick(STYLES)}"` : '')
  const picture = (): string => `<img src="https://pictures.example/1.png" ${pick(PICTURES)}>`

  const inline = (depth = 0): string => {
    const kind = below(depth > 3 ? 10 : 20)
    if (kind < 10) return pick(TEXTS)
    if (kind < 12) return '<br>'
    if (kind < 13) return picture()
    const tag = pick(INLINE)
    const href = tag === 'a' ? ' href="https://example.com/?a=1&amp;b=2"' : ''
    return `<${tag}${href}${style()}>${some(3, () => inline(depth + 1))}</${tag}>`
  }
  const block = (depth = 0): string => {
    const within = (tag: string, content: string) => `<${tag}${style()}>${content}</${tag}>`
    const blocks = (most: number) => some(most, () => block(depth + 1))
    const kind = below(depth > 4 ? 9 : 20)
    if (kind < 8) return within(pick(['p', 'p', 'h1', 'h2', 'h4', 'h6']), some(4, inline))
    if (kind < 9) return within('pre', `a${some(3, () => pick(TEXTS))}<b>b</b>`)
    if (kind < 10) return pick(['<hr>', `<iframe ${pick(FRAMES)}></iframe>`])
    if (kind < 14) {
      return within(
        pick(['ul', 'ol']),
        some(3, () => within('li', some(1, inline) + blocks(2))),
      )
    }
    if (kind < 16) return within('blockquote', some(1, inline) + blocks(3))
    if (kind < 18) return within(pick(['div', 'section', 'figure']), blocks(3))
    return inline()
  }
  return Array.from({ length: count }, () => some(5, block))
}

const FREE_LINE = { tag: 'p' }

/** What has no look of its own: text that is "not bold" outside of titles, code within code. */
const isUnseen = (tag: string, name: string, value: unknown): boolean =>
  value === undefined ||
  (name === 'bold' && !value && !tag.startsWith('h')) ||
  (name === 'code' && tag === 'pre')

/** Neighbours in one look are one. */
function seenRuns({ tag, runs }: TextBlock) {
  const pieces: { text: string; look: string }[] = []
  for (const { text, ...run } of runs) {
    const looks = Object.entries(run).filter(([name, value]) => !isUnseen(tag, name, value))
    const look = JSON.stringify(looks.sort())
    const last = pieces.at(-1)
    if (last?.look === look) last.text += text
    else pieces.push({ text, look })
  }
  return pieces
}

/** What readers see of a note, in whichever pieces it comes. Free lines at an end are nothing. */
export function seen(blocks: readonly NoteBlock[]): unknown[] {
  const shown = blocks.flatMap((block): unknown[] => {
    if ('runs' in block) {
      const { tag, align, indent } = block
      return [block.runs.length > 0 ? { tag, align, indent, runs: seenRuns(block) } : FREE_LINE]
    }
    if ('items' in block) {
      const items = block.items.map((item) => seen(item.blocks))
      return items.length > 0 ? [{ tag: block.tag, items }] : []
    }
    if ('blocks' in block) return [{ tag: block.tag, blocks: seen(block.blocks) }]
    if (block.tag !== 'img') return [block]
    const width = block.width ?? block.style.width
    return [{ ...block, width, style: { ...block.style, width: undefined } }]
  })
  while (shown.at(-1) === FREE_LINE) shown.pop()
  return shown
}
