const HOLDS_NOTHING = new Set('br hr img input meta link wbr col source'.split(' '))

/** What the parser closes by itself when the next one begins right inside. */
const CLOSED_BY: Partial<Record<string, readonly string[]>> = {
  p: ['p'],
  li: ['li'],
  option: ['option'],
  dt: ['dt', 'dd'],
  dd: ['dt', 'dd'],
  td: ['td', 'th'],
  th: ['td', 'th'],
  tr: ['tr', 'td', 'th'],
}

const MOST_DEPTH = 2000

/** Whether HTML would hold up its parser, whose time grows with the square of the depth. */
export function isTooDeep(html: string): boolean {
  const open: string[] = []
  for (const [, end, tag = ''] of html.matchAll(/<(\/?)([a-z][^\s/>]*)/gi)) {
    const name = tag.toLowerCase()
    if (HOLDS_NOTHING.has(name)) continue
    if (end) {
      const place = open.lastIndexOf(name)
      if (place >= 0) open.length = place
      continue
    }
    while (CLOSED_BY[name]?.includes(open.at(-1) ?? '')) open.pop()
    open.push(name)
    if (open.length > MOST_DEPTH) return true
  }
  return false
}
