const TEXT_BLOCKS = 'p, h1, h2, h3, h4, h5, h6'
const BLOCKS = `${TEXT_BLOCKS}, div, ul, ol, li, blockquote, pre, table, td, th, section, article, body`

const isBlock = (node: Node | null): boolean => node instanceof Element && node.matches(BLOCKS)

/** The next node on that side that is more than a gap in the markup. */
function beside(node: Node, side: 'previousSibling' | 'nextSibling'): Node | null {
  let next = node[side]
  while (next && next.nodeType !== Node.ELEMENT_NODE && !next.textContent?.trim()) next = next[side]
  return next
}

/** A break at the end of a line only ends it; one that has a line to itself is a free line. */
function readBreaks(given: Document): void {
  for (const lineBreak of given.querySelectorAll('br')) {
    const parent = lineBreak.parentElement
    const before = beside(lineBreak, 'previousSibling')
    const behind = beside(lineBreak, 'nextSibling')
    const ends = behind ? isBlock(behind) : isBlock(parent)
    if (!ends) continue
    const begins = before ? isBlock(before) : isBlock(parent)
    if (begins && !parent?.matches(TEXT_BLOCKS)) lineBreak.replaceWith(given.createElement('p'))
    else lineBreak.remove()
  }
}

/** Notes have no tables: a row becomes a line, unless a cell holds more than one can. */
function readTables(given: Document): void {
  // The inner ones first.
  for (const table of [...given.querySelectorAll('table')].reverse()) {
    const rows = [...table.rows].map((row) => {
      const cells = [...row.cells]
      const fits = cells.every((cell) => cell.querySelectorAll(`${BLOCKS}, img`).length < 2)
      const line = given.createElement(fits ? 'p' : 'div')
      for (const [index, cell] of cells.entries()) {
        const only = fits && cell.querySelector(BLOCKS)
        if (only) only.replaceWith(...only.childNodes)
        if (fits && index > 0) line.append('\u2003')
        const part = given.createElement(fits ? 'span' : 'div')
        part.append(...cell.childNodes)
        line.append(part)
      }
      return line
    })
    table.replaceWith(...rows)
  }
}

/** Word processors write the dots and numbers of a list as text and mark its paragraphs by a style. */
function readWordLists(given: Document): void {
  for (const entry of given.querySelectorAll('p[style*="mso-list"]')) {
    const marker = entry.querySelector('[style*="mso-list:Ignore" i]')
    if (!marker) continue
    const name = /^\s*\w+[.)]/.test(marker.textContent ?? '') ? 'ol' : 'ul'
    marker.remove()
    const before = entry.previousElementSibling
    const list = before?.localName === name ? before : given.createElement(name)
    entry.before(list)
    const item = given.createElement('li')
    item.append(entry)
    list.append(item)
  }
}

/** Gives markup from other programs the form in which the editor knows what it means. */
export function tidy(given: Document): void {
  readWordLists(given)
  readTables(given)
  readBreaks(given)
}
