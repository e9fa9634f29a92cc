import { isTooDeep } from '@/utils/html-depth'
import { atPresentHost } from '@/utils/images'
import { escapeHtml, textOf } from '@/utils/text'
import { readContent, readList } from '../columns'

/** An element that holds lines: a paragraph, a list, an entry of one, a quote. */
export interface Box {
  name: string
  /** Its start tag. */
  open: string
}

/** What stands on a line of its own in a note: a text, a picture or a page. */
export interface Line {
  /** From the outermost to the innermost. */
  boxes: readonly Box[]
  html: string
  /** By this it is the same line, however it looks. */
  sign: string
  /** Absent for pictures and pages. */
  text?: string
}

/** Both forms of a note, as the columns hold them. */
export interface NoteTexts {
  content: string
  content_json: string
}

const BOXES = new Set(
  'p h1 h2 h3 h4 h5 h6 pre ul ol li blockquote div section article figure'.split(' '),
)
const ALONE = new Set(['img', 'iframe', 'hr'])
const VOID = new Set('img hr br wbr input source col'.split(' '))

const SIGNS: Record<string, string> = {
  amp: '&',
  lt: '<',
  gt: '>',
  quot: '"',
  apos: "'",
  nbsp: '\u00a0',
}

const characterOf = (code: number): string =>
  code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : ''

const decoded = (text: string): string =>
  text.replace(/&(?:#x([\da-f]{1,6})|#(\d{1,7})|(\w{1,8}));/gi, (whole, hex, digits, name) => {
    if (name) return SIGNS[name] ?? whole
    return characterOf(hex ? Number.parseInt(hex, 16) : Number(digits))
  })

/** The place behind a tag: a page inside a note may lie in an attribute, with tags of its own. */
function endOfTag(html: string, start: number): number {
  const signs = /["'>]/g
  signs.lastIndex = start
  for (let found = signs.exec(html); found; found = signs.exec(html)) {
    if (found[0] === '>') return signs.lastIndex
    const end = html.indexOf(found[0], signs.lastIndex)
    if (end < 0) break
    signs.lastIndex = end + 1
  }
  return html.length
}

const ADDRESS = /\s(?:src|srcdoc)\s*=\s*(?:"([^"]*)"|'([^']*)')/i

function signOfAlone(name: string, tag: string): string {
  const [, quoted, single] = ADDRESS.exec(tag) ?? []
  return `<${name} ${atPresentHost(decoded(quoted ?? single ?? ''))}>`
}

/** Nobody writes deeper lists. */
const MOST_BOXES = 20

/** Takes HTML apart into its lines; elements inside a line stay with it. */
class LineReader {
  readonly lines: Line[] = []
  private boxes: readonly Box[] = []
  /** Every open element, the boxes first: inside a line there are none. */
  private readonly open: string[] = []
  private html = ''
  private text = ''
  /** Pictures inside a link, say. */
  private alone = ''

  private get isInside(): boolean {
    return this.open.length > this.boxes.length
  }

  private endLine(isFree = false): void {
    const { html, text, alone, boxes } = this
    this.html = this.text = this.alone = ''
    const plain = decoded(text)
    const sign = plain.replace(/\s+/g, ' ').trim() + alone
    if (sign || isFree) this.lines.push({ boxes, html, sign, text: plain })
  }

  private close(): void {
    if (this.isInside) this.html += `</${this.open.at(-1)}>`
    else {
      this.endLine()
      const box = this.boxes[this.boxes.length - 1]
      // An empty paragraph is a line that the author has left free.
      if (!this.lines.at(-1)?.boxes.includes(box)) this.endLine(true)
      this.boxes = this.boxes.slice(0, -1)
    }
    this.open.pop()
  }

  write(text: string): void {
    this.html += text
    this.text += text
  }

  end(name: string): void {
    const place = this.open.lastIndexOf(name)
    while (place >= 0 && this.open.length > place) this.close()
  }

  start(name: string, tag: string): void {
    const isBox = BOXES.has(name) && this.boxes.length < MOST_BOXES
    if (this.isInside || !(isBox || ALONE.has(name) || name === 'br')) {
      this.html += tag
      if (ALONE.has(name)) this.alone += signOfAlone(name, tag)
      else if (!VOID.has(name)) this.open.push(name)
      return
    }
    this.endLine(name === 'br')
    if (isBox) {
      this.boxes = [...this.boxes, { name, open: tag }]
      this.open.push(name)
    } else if (ALONE.has(name)) {
      this.lines.push({ boxes: this.boxes, html: tag, sign: signOfAlone(name, tag) })
    }
  }

  finish(): Line[] {
    while (this.open.length > 0) this.close()
    this.endLine()
    return this.lines
  }
}

const inParagraph = (text: string): Line => ({
  boxes: [{ name: 'p', open: '<p>' }],
  html: escapeHtml(text),
  sign: text.replace(/\s+/g, ' ').trim(),
  text,
})

function linesOfHtml(html: string): Line[] {
  // Without any markup the lines are those of the text.
  if (!html.includes('<')) {
    const lines = html.trim().split(/\r\n|\r|\n/)
    return lines.map((line) => inParagraph(decoded(line)))
  }
  const reader = new LineReader()
  const tags = /<(\/?)([a-z][^\s/>]*)/gi
  const lastEnd = html.lastIndexOf('</iframe>')
  let at = 0
  for (let found = tags.exec(html); found; found = tags.exec(html)) {
    const name = found[2].toLowerCase()
    reader.write(html.slice(at, found.index))
    at = endOfTag(html, tags.lastIndex)
    // What stands in it is no part of the note.
    const holdsPage = name === 'iframe' && !found[1] && at <= lastEnd
    const end = holdsPage ? html.indexOf('</iframe>', at) : -1
    if (end >= 0) at = end + '</iframe>'.length
    if (found[1]) reader.end(name)
    else reader.start(name, html.slice(found.index, at))
    tags.lastIndex = at
  }
  reader.write(html.slice(at))
  return reader.finish()
}

/** The lines of a note in whichever form it is stored. */
export function readLines({ content, content_json }: NoteTexts): Line[] {
  const stored = readContent(content_json)
  if (typeof stored === 'object') {
    const blocks = readList<{ text?: unknown }>(JSON.stringify(stored.blocks ?? []))
    if (blocks.length > 0) return blocks.map((block) => inParagraph(textOf(block?.text)))
  } else if (isTooDeep(stored)) return [{ boxes: [], html: stored, sign: stored, text: content }]
  else if (stored) return linesOfHtml(stored)
  return content ? content.split('\n').map(inParagraph) : []
}

/** Both forms of a note with these lines. `isSame` tells boxes that have become one. */
export function writeLines(
  lines: readonly Line[],
  isSame: (a: Box, b: Box) => boolean,
): { html: string; text: string } {
  let open: readonly Box[] = []
  let html = ''
  let before: Line | undefined
  const close = (left: number) => {
    for (const { name } of open.slice(left).reverse()) html += `</${name}>`
  }
  for (const line of lines) {
    const { boxes } = line
    const parting = boxes.findIndex((box, i) => !open[i] || !isSame(open[i], box))
    const shared = parting < 0 ? boxes.length : parting
    const isBehind = before !== undefined && shared === open.length && shared === boxes.length
    close(shared)
    html += boxes
      .slice(shared)
      .map((box) => box.open)
      .join('')
    if (isBehind && before?.text !== undefined && line.text !== undefined) html += '<br>'
    html += line.html
    open = [...open.slice(0, shared), ...boxes.slice(shared)]
    before = line
  }
  close(0)
  const texts = lines.flatMap(({ text }) => text ?? [])
  return { html, text: texts.join('\n') }
}
