import { isTooDeep } from '@/utils/html-depth'

/** The text of each element of an entry by the element's name; of several the first. */
export type FeedItem = ReadonlyMap<string, string>

/** The depth check counts as HTML does, where a paragraph closes the one before. */
const MOST_DEPTH = 100

const tooDeep = () => new TypeError('the feed is nested too deep')

/** The entries of an RSS feed in its order. Fails when the text is no feed, such as a page to sign in. */
export async function readFeed(text: string): Promise<FeedItem[]> {
  if (isTooDeep(text)) throw tooDeep()
  const { Parser } = await import('@/utils/parsers')
  const items: Map<string, string>[] = []
  const open: string[] = []
  let isFeed = false
  let item: Map<string, string> | undefined
  let member: string | undefined
  let said = ''
  const parser = new Parser(
    {
      onopentag(name) {
        if (open.push(name) > MOST_DEPTH) throw tooDeep()
        if (name === 'rss' && open.length === 1) isFeed = true
        if (item && !member) {
          member = name
          said = ''
        }
        if (name === 'item' && !item) item = new Map()
      },
      ontext(part) {
        if (member) said += part
      },
      onclosetag(name) {
        open.pop()
        if (!item) return
        if (name === 'item') {
          items.push(item)
          item = undefined
          member = undefined
        } else if (name === member) {
          if (!item.has(name)) item.set(name, said.trim())
          member = undefined
        }
      },
    },
    { xmlMode: true },
  )
  parser.end(text)
  if (!isFeed) throw new TypeError('the answer is no feed')
  return items
}
