import { isTooDeep } from '@/utils/html-depth'
import { noteAddress } from './note-address'
import {
  type Align,
  type Length,
  type PictureStyle,
  pictureCss,
  readLength,
  textCss,
} from './note-css'

export type TextTag = 'p' | 'pre' | 'h1' | 'h2' | 'h3' | 'h4' | 'h5' | 'h6'

/** A piece of text in one look. */
export interface Run {
  text: string
  bold?: boolean
  italic?: boolean
  underline?: boolean
  strike?: boolean
  code?: boolean
  small?: 'sub' | 'sup' | 'small'
  href?: string
}

export interface TextBlock {
  tag: TextTag
  runs: Run[]
  align?: Align
  indent?: number
}

export interface PictureBlock {
  tag: 'img'
  src: string
  alt: string
  width?: Length
  style: PictureStyle
  wrapperStyle: PictureStyle
}

export interface FrameBlock {
  tag: 'iframe'
  /** A page of the web, or one that the note holds itself. */
  source: { uri: string } | { html: string }
  width?: number
  height: number
}

export interface ListBlock {
  tag: 'ul' | 'ol'
  items: ListItem[]
}

interface ListItem {
  /** Only `li` elements have a marker; the others count all the same. */
  marked: boolean
  blocks: NoteBlock[]
}

interface QuoteBlock {
  tag: 'blockquote'
  blocks: NoteBlock[]
}

/** What a note can show. Whatever has no place here is not in the page. */
export type NoteBlock =
  TextBlock | PictureBlock | FrameBlock | ListBlock | QuoteBlock | { tag: 'hr' }

/** What is read of the parser's nodes. */
interface HtmlNode {
  type: string
  name?: string
  data?: string
  attribs?: Partial<Record<string, string>>
  children?: HtmlNode[]
  prev: HtmlNode | null
  next: HtmlNode | null
  parent: HtmlNode | null
}

type Format = Omit<Run, 'text'> & Omit<TextBlock, 'runs'>

const FORMATS: Partial<Record<string, Partial<Format>>> = {
  b: { bold: true },
  strong: { bold: true },
  th: { bold: true },
  i: { italic: true },
  em: { italic: true },
  cite: { italic: true },
  u: { underline: true },
  ins: { underline: true },
  s: { strike: true },
  strike: { strike: true },
  del: { strike: true },
  code: { code: true },
  sub: { small: 'sub' },
  sup: { small: 'sup' },
  small: { small: 'small' },
  pre: { tag: 'pre' },
  h1: { tag: 'h1' },
  h2: { tag: 'h2' },
  h3: { tag: 'h3' },
  h4: { tag: 'h4' },
  h5: { tag: 'h5' },
  h6: { tag: 'h6' },
}

/** These stand on lines of their own. */
const BLOCKS = new Set(
  'p pre h1 h2 h3 h4 h5 h6 div section article header footer main aside figure figcaption address li dl dt dd table caption tr td th center details summary'.split(
    ' ',
  ),
)

/** Neither the elements nor the texts in them are for readers. */
const UNREAD = new Set('script style template title svg math select object'.split(' '))

/** Deeper lists and quotes would leave no room for their text. */
const MOST_NESTING = 5

export const PICTURE_MARGIN = 10
const FRAME_HEIGHT = 200
const MOST_FRAME_HEIGHT = 1000

const SPACES = /[ \t\r\n]+/g
const BREAK = /[\r\n]/

/** Lines of the markup, not of the author. Whole runs: to look for a break behind each space takes ages. */
const joinLines = (text: string): string =>
  text.replace(SPACES, (spaces) => (BREAK.test(spaces) ? ' ' : spaces))

/** Wide spaces are the author's. */
function trimSpaces(text: string): string {
  let end = text.length
  while (end > 0 && ' \t\r\n'.includes(text.charAt(end - 1))) end -= 1
  return text.slice(0, end).replace(/^[ \t\r\n]+/, '')
}

/** Takes the breaks off the end of a line; answers how many there were. */
function takeLastBreaks(runs: Run[]): number {
  let count = 0
  for (let last = runs.at(-1); last; last = runs.at(-1)) {
    let end = last.text.length
    while (last.text.charAt(end - 1) === '\n') end -= 1
    count += last.text.length - end
    last.text = last.text.slice(0, end)
    if (end > 0) break
    runs.pop()
  }
  return count
}

type Box = { items: ListItem[] } | { blocks: NoteBlock[] }

interface ReadLimits {
  mostNesting?: number
  /** Pages beyond are not framed: a link or the text of the page stands in their place. */
  mostFrames?: number
}

/** Takes HTML apart. */
type Parse = (html: string) => HtmlNode | undefined

/** Puts together what a note shows while its elements open and close. */
class NoteReader {
  readonly blocks: NoteBlock[] = []
  private readonly boxes: Box[] = [{ blocks: this.blocks }]
  private readonly formats: Format[] = [{ tag: 'p' }]
  private nesting = 0
  private frames = 0
  private line: { block: TextBlock; format?: Format } | null = null

  constructor(
    private readonly parse: Parse,
    private readonly mostNesting: number,
    private readonly mostFrames: number,
  ) {}

  private get format(): Format {
    return this.formats[this.formats.length - 1] ?? { tag: 'p' }
  }

  private add(block: NoteBlock): void {
    this.endLine()
    const box = this.boxes[this.boxes.length - 1]
    if (box && 'blocks' in box) box.blocks.push(block)
  }

  private endLine(): void {
    const { block } = this.line ?? {}
    this.line = null
    if (!block) return
    // The last break only ends the line; those before it are free lines.
    const free = takeLastBreaks(block.runs) - 1
    this.add({ ...block, runs: block.runs.filter(({ text }) => text !== '') })
    for (let line = 0; line < free; line++) this.add({ tag: 'p', runs: [] })
  }

  private write(text: string): void {
    const { format } = this
    if (!this.line) {
      const { tag, align, indent } = format
      this.line = { block: { tag, runs: [], align, indent } }
    }
    const { runs } = this.line.block
    const last = runs.at(-1)
    if (last && this.line.format === format) {
      last.text += text
      return
    }
    const { tag, align, indent, ...look } = format
    runs.push({ ...look, text })
    this.line.format = format
  }

  private text(node: HtmlNode): void {
    const text = node.data ?? ''
    if (this.format.tag === 'pre') {
      this.write(this.line ? text : text.replace(/^\r?\n/, ''))
      return
    }
    if (!this.line && text.trim() === '') return
    // A text without any markup has its lines as line breaks.
    const alone =
      !node.prev && !node.next && (!node.parent?.name || node.parent.name === 'blockquote')
    if (alone) this.write(trimSpaces(text))
    else {
      // Spaces are the author's, save for those that only set out the markup in lines.
      const joined = joinLines(text)
      this.write(this.line || !/^[ \t]*[\r\n]/.test(text) ? joined : joined.replace(/^ /, ''))
    }
  }

  private nested(block: ListBlock | QuoteBlock, css?: string): () => void {
    this.add(block)
    this.nesting++
    const close = this.openBox(block, css)
    return () => {
      close()
      this.nesting--
    }
  }

  /** Opens a list, or a place for blocks; answers what closes it. */
  private openBox(box: Box, css?: string): () => void {
    this.endLine()
    this.boxes.push(box)
    this.formats.push({ ...this.format, ...textCss(css), indent: undefined })
    return () => {
      this.endLine()
      this.formats.pop()
      this.boxes.pop()
    }
  }

  /** Answers what closes the node, or null when nothing in it counts. */
  open(node: HtmlNode): (() => void) | null {
    const { name = '', type } = node
    const isText = type === 'text'
    if ((!isText && !name) || UNREAD.has(name)) return null
    const box = this.boxes[this.boxes.length - 1]
    if (box && 'items' in box) {
      if (isText && node.data?.trim() === '') return null
      const item: ListItem = { marked: name === 'li', blocks: [] }
      box.items.push(item)
      const close = this.openBox(item)
      const closeContent = this.open(node)
      if (!closeContent) {
        close()
        return null
      }
      return () => {
        closeContent()
        close()
      }
    }
    if (isText) {
      this.text(node)
      return null
    }
    return this.element(name, node.attribs ?? {})
  }

  private element(name: string, attributes: Partial<Record<string, string>>): (() => void) | null {
    switch (name) {
      case 'br':
        this.write('\n')
        return null
      case 'hr':
        this.add({ tag: 'hr' })
        return null
      case 'img':
        this.picture(attributes)
        return null
      case 'iframe':
        this.frame(attributes)
        return null
      case 'ul':
      case 'ol':
        if (this.nesting < this.mostNesting)
          return this.nested({ tag: name, items: [] }, attributes.style)
        break
      case 'blockquote':
        if (this.nesting < this.mostNesting)
          return this.nested({ tag: name, blocks: [] }, attributes.style)
    }
    return this.formatted(name, attributes)
  }

  private formatted(name: string, attributes: Partial<Record<string, string>>): () => void {
    const stands = BLOCKS.has(name) || name === 'blockquote' || name === 'ul' || name === 'ol'
    if (stands) this.endLine()
    const href = name === 'a' ? noteAddress('link', attributes.href) : undefined
    const css = textCss(attributes.style)
    this.formats.push({ ...this.format, ...FORMATS[name], ...css, ...(href && { href }) })
    const box = this.boxes[this.boxes.length - 1]
    const before = box && 'blocks' in box ? box.blocks.length : 0
    return () => {
      if (stands) this.endLine()
      // An empty paragraph is a line that the author has left free.
      const isEmpty = box && 'blocks' in box && box.blocks.length === before
      if (name === 'p' && isEmpty) this.add({ tag: 'p', runs: [] })
      this.formats.pop()
    }
  }

  private picture(attributes: Partial<Record<string, string>>): void {
    const src = noteAddress('picture', attributes.src)
    if (!src) return
    const { align } = this.format
    const wrapper = pictureCss(attributes.wrapperstyle)
    const { width, borderRadius, alignSelf } = {
      ...pictureCss(align && `text-align: ${align}`),
      ...wrapper,
      ...pictureCss(attributes.style),
      ...pictureCss(attributes.containerstyle),
    }
    this.add({
      tag: 'img',
      src,
      alt: attributes.alt ?? '',
      width: attributes.width === '' ? 100 : readLength(attributes.width),
      style: { width, borderRadius, alignSelf },
      wrapperStyle: {
        marginTop: wrapper.marginTop ?? PICTURE_MARGIN,
        marginBottom: wrapper.marginBottom ?? PICTURE_MARGIN,
      },
    })
  }

  private frame({ src, srcdoc, width, height }: Partial<Record<string, string>>): void {
    const uri = noteAddress('page', src)
    if (!srcdoc && !uri) return
    this.frames += 1
    if (this.frames > this.mostFrames) {
      if (srcdoc) this.page(srcdoc)
      else if (uri) this.add({ tag: 'p', runs: [{ text: uri, href: uri }] })
      return
    }
    this.add({
      tag: 'iframe',
      source: srcdoc ? { html: srcdoc } : { uri: uri ?? '' },
      width: Number.parseInt(width ?? '', 10) || undefined,
      height: Math.min(Number.parseInt(height ?? '', 10) || FRAME_HEIGHT, MOST_FRAME_HEIGHT),
    })
  }

  /** Reads a page that the note holds as a part of the note; what that page holds in turn is left out. */
  private page(html: string): void {
    const root = isTooDeep(html) ? undefined : this.parse(html)
    if (!root) return
    const limits = { mostNesting: this.mostNesting - this.nesting, mostFrames: 0 }
    for (const block of blocksOf(root, () => undefined, limits)) this.add(block)
  }

  end(): NoteBlock[] {
    this.endLine()
    return this.blocks
  }
}

/** Goes through the nodes without calling itself: a note may be nested as deep as it likes. */
function blocksOf(
  root: HtmlNode,
  parse: Parse,
  { mostNesting = MOST_NESTING, mostFrames = Number.POSITIVE_INFINITY }: ReadLimits,
): NoteBlock[] {
  const reader = new NoteReader(parse, mostNesting, mostFrames)
  const open: (() => void)[] = []
  let node: HtmlNode | null = root.children?.[0] ?? null
  while (node) {
    const close = reader.open(node)
    const first: HtmlNode | undefined = close ? node.children?.[0] : undefined
    if (close && first) {
      open.push(close)
      node = first
      continue
    }
    close?.()
    while (node && !node.next) {
      node = node.parent === root ? null : node.parent
      if (node) open.pop()?.()
    }
    node = node?.next ?? null
  }
  return reader.end()
}

const isBlank = (block: NoteBlock): boolean => 'runs' in block && block.runs.length === 0

/** What a note's HTML shows; nothing when there is nothing to see. The parser loads with the first note. */
export async function readNote(html: string, limits: ReadLimits = {}): Promise<NoteBlock[]> {
  if (html === '' || isTooDeep(html)) return []
  const { load } = await import('@/utils/parsers')
  const parse: Parse = (text) => load(text).root()[0]
  const root = parse(html)
  const blocks = root ? blocksOf(root, parse, limits) : []
  return blocks.every(isBlank) ? [] : blocks
}
