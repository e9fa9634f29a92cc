import { type Editor, getHTMLFromFragment } from '@tiptap/core'
import {
  Fragment,
  DOMParser as ModelParser,
  type Node,
  type ResolvedPos,
  Slice,
} from '@tiptap/pm/model'
import { tidy } from './tidy'

const SPACES = /[ \t\r\n]+/g

/** A text without markup has its lines as line breaks; each becomes a paragraph. */
function splitLines(element: Element): void {
  if (element.children.length > 0 || !element.textContent?.trim()) return
  const lines = element.textContent.trim().split(/\r\n|\r|\n/)
  element.textContent = ''
  for (const line of lines) {
    const paragraph = element.ownerDocument.createElement('p')
    paragraph.textContent = line
    element.append(paragraph)
  }
}

/** Spaces in a note are the author's, save for those that only set out the markup in lines. */
function joinMarkup(document: Document): void {
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    const text = texts.currentNode as Text
    if (!/[\r\n]/.test(text.data) || text.parentElement?.closest('pre')) continue
    const joined = text.data.replace(SPACES, (spaces) => (/[\r\n]/.test(spaces) ? ' ' : spaces))
    const start = text.previousSibling ? joined : joined.trimStart()
    text.data = text.nextSibling ? start : start.trimEnd()
  }
}

/**
 * Reads HTML from outside. It is taken apart in a document of its own, in which nothing runs or
 * loads, and only what the schema names comes out of it.
 */
export function readHtml(editor: Editor, html: string): Node {
  const given = new DOMParser().parseFromString(html, 'text/html')
  tidy(given)
  for (const element of [given.body, ...given.querySelectorAll('blockquote')]) splitLines(element)
  joinMarkup(given)
  return ModelParser.fromSchema(editor.schema).parse(given.body, { preserveWhitespace: true })
}

/** Pasted HTML; what was copied from a note is as it should be. */
export function readPasted(html: string): string {
  if (html.includes('data-pm-slice')) return html
  const given = new DOMParser().parseFromString(html, 'text/html')
  tidy(given)
  return given.body.innerHTML
}

/** Pasted text: each of its lines is a paragraph, the free ones too. */
export function readPastedText(text: string, $place: ResolvedPos): Slice {
  const { schema } = $place.doc.type
  const lines = text.split(/\r\n|\r|\n/).map((line) => {
    const content = line ? schema.text(line, $place.marks()) : null
    return schema.nodes.paragraph.create(null, content)
  })
  return Slice.maxOpen(Fragment.from(lines))
}

/** The text of every paragraph. */
export function textLines(doc: Node): string[] {
  const lines: string[] = []
  doc.descendants((node) => {
    if (!node.isTextblock) return true
    lines.push(
      node.textBetween(0, node.content.size, '', (leaf) =>
        leaf.type.name === 'hardBreak' ? '\n' : '',
      ),
    )
    return false
  })
  return lines
}

const isFreeLine = (node: Node | null): boolean =>
  node?.isTextblock === true && node.content.size === 0

/** A note as the app stores it. Free lines at its end are a place to write, not content. */
export function contentOf(doc: Node) {
  let { content } = doc
  while (content.childCount > 1 && isFreeLine(content.lastChild)) {
    content = content.cut(0, content.size - 2)
  }
  return {
    content: getHTMLFromFragment(content, doc.type.schema),
    plainContent: textLines(doc.copy(content)).join('\n\n'),
  }
}
