/*
 * Turns a raw document, blocks of plain text with ranges for styles and entities, into HTML. First
 * readBlocks brings the stored values into fixed types and caps depth and ranges, so the later
 * steps need not check them. Then HtmlParse goes through the blocks in order with a stack of open
 * lists, and blockContent builds what stands inside each. Texts and attribute values are escaped
 * on the way, and tag names come from fixed tables only.
 */
import { entriesOf, type Fields, fieldsOf } from '@/utils/json'
import { escapeHtml, textOf } from '@/utils/text'
import { ALIGNMENTS } from './note-css'

/**
 * Counted in UTF-16 units, as slice counts them.
 */
interface Range {
  offset: number
  length: number
}

interface Entity {
  type: string
  data: Fields
}

interface Block {
  text: string
  type: string
  depth: number
  align: string
  styles: (Range & { style: string })[]
  entities: (Range & { entity: Entity })[]
}

/** Lists in lists, as far as the editor went. */
const MOST_DEPTH = 4

/** In one paragraph; each letter is looked up in all of them. */
const MOST_RANGES = 1000

/**
 * A missing or unreadable number becomes 0, and a range of length 0 covers nothing.
 */
const rangeOf = ({ offset, length }: Fields): Range => ({
  offset: Number(offset) || 0,
  length: Number(length) || 0,
})

function readBlocks(content: object): Block[] {
  const { blocks, entityMap } = fieldsOf(content)
  const entities = fieldsOf(entityMap)
  return entriesOf(blocks).map((block) => ({
    text: textOf(block.text),
    type: textOf(block.type),
    depth: Math.min(Number(block.depth) || 0, MOST_DEPTH),
    align: textOf(fieldsOf(block.data)['text-align']),
    styles: entriesOf(block.inlineStyleRanges)
      .slice(0, MOST_RANGES)
      .map((range) => ({
        ...rangeOf(range),
        style: textOf(range.style),
      })),
    entities: entriesOf(block.entityRanges)
      .slice(0, MOST_RANGES)
      .map((range) => {
        // A key without an entity gives an empty type, which withEntity answers with the unchanged
        // text.
        const { type, data } = fieldsOf(entities[textOf(range.key)])
        return { ...rangeOf(range), entity: { type: textOf(type), data: fieldsOf(data) } }
      }),
  }))
}

const BLOCK_TAGS: Partial<Record<string, string>> = {
  'header-one': 'h1',
  'header-two': 'h2',
  'header-three': 'h3',
  'header-four': 'h4',
  'header-five': 'h5',
  'header-six': 'h6',
  blockquote: 'blockquote',
  'code-block': 'pre',
}

const LIST_TAGS: Partial<Record<string, string>> = {
  'unordered-list-item': 'ul',
  'ordered-list-item': 'ol',
}

const STYLE_TAGS: Partial<Record<string, string>> = {
  BOLD: 'strong',
  ITALIC: 'em',
  UNDERLINE: 'u',
  STRIKETHROUGH: 's',
  CODE: 'code',
  SUBSCRIPT: 'sub',
  SUPERSCRIPT: 'sup',
}

/** Attributes of an element; those without a value are left out. */
export const attributes = (values: Fields): string =>
  Object.entries(values)
    .filter(([, value]) => textOf(value) !== '')
    .map(([name, value]) => ` ${name}="${escapeHtml(textOf(value))}"`)
    .join('')

/**
 * The end is exclusive: offset 1 with length 2 covers 1 and 2, but not 3.
 */
const covers = ({ offset, length }: Range, at: number): boolean =>
  offset <= at && at < offset + length

/**
 * Pictures and framed pages replace the text they cover; a link wraps it. An unknown entity, or a
 * link without an address, leaves the text as it is.
 */
function withEntity({ type, data }: Entity, html: string): string {
  const { src, alt, width, height } = data
  if (type === 'IMAGE') return `<img${attributes({ src, alt, width, height })}>`
  if (type === 'EMBEDDED_LINK') return `<iframe${attributes({ src, width, height })}></iframe>`
  const href = data.url ?? data.href
  return type === 'LINK' && href ? `<a${attributes({ href })}>${html}</a>` : html
}

function blockContent({ text, styles, entities }: Block): string {
  // Cutting at each start and end within the text gives pieces whose tags are the same throughout.
  // For three letters with ranges 0 to 2 and 1 to 3, the ends inside are 2 and 1, and the cuts
  // become 0, 1, 2.
  const ends = [...styles, ...entities].flatMap(({ offset, length }) => [offset, offset + length])
  const inside = ends.filter((end) => end > 0 && end < text.length)
  // The 0 gives even an empty text one piece. Sorting needs the comparison, since by default 10
  // would come before 2.
  const cuts = [...new Set([0, ...inside])].sort((a, b) => a - b)
  return cuts
    .map((start, index) => {
      // After the last cut the end is undefined and slice runs to the end of the text. Escaping
      // comes first, or the br tags would be escaped too.
      const piece = escapeHtml(text.slice(start, cuts[index + 1])).replaceAll('\n', '<br>')
      const tags = styles
        .filter((range) => covers(range, start))
        .flatMap(({ style }) => STYLE_TAGS[style] ?? [])
      // The first tag ends up innermost, and a style given by two overlapping ranges wraps the
      // piece once.
      const styled = [...new Set(tags)].reduce((html, tag) => `<${tag}>${html}</${tag}>`, piece)
      // The first entity that covers the piece wins, so links never nest.
      const found = entities.find((range) => covers(range, start))
      return found ? withEntity(found.entity, styled) : styled
    })
    .join('')
}

/** The HTML of a note that an early version of the editor stored as a raw document; else empty. */
export function HtmlParse(content: unknown): string {
  if (typeof content !== 'object' || content === null) return ''
  const html: string[] = []
  const lists: string[] = []
  // Each open list has one li still open, so that a deeper list can go inside it; closing a list
  // therefore closes its li first.
  const closeLists = (left: number) => {
    while (lists.length > left) html.push(`</li></${lists.pop()}>`)
  }
  for (const block of readBlocks(content)) {
    const list = LIST_TAGS[block.type]
    if (list) {
      // An item goes at most one level deeper than the lists now open: depth 3 with no list open
      // starts at level 1.
      const level = Math.min(block.depth, lists.length) + 1
      closeLists(level)
      // A list of the same kind at this level goes on with its next item. Otherwise one of the
      // other kind is closed, and the new list opens within the li of the level above.
      if (lists[level - 1] === list) html.push('</li>')
      else {
        closeLists(level - 1)
        lists.push(list)
        html.push(`<${list}>`)
      }
      html.push(`<li>${blockContent(block)}`)
      continue
    }
    closeLists(0)
    // A picture stands for the one space that its block holds.
    const tag = block.type === 'atomic' ? 'figure' : (BLOCK_TAGS[block.type] ?? 'p')
    // Only a known alignment gets into the style attribute; for others the style is empty and
    // attributes drops it.
    const align = ALIGNMENTS.find((name) => name === block.align)
    const style = align ? `text-align: ${align}` : ''
    html.push(`<${tag}${attributes({ style })}>${blockContent(block)}</${tag}>`)
  }
  // A document may end within a list.
  closeLists(0)
  return html.join('')
}
