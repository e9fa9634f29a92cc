/*
 * Feeds small texts to `readFeed` and checks both the entries it returns and that unfit input is
 * refused with a TypeError, quickly.
 */
import { expect, it } from 'vitest'
import { readFeed } from './feed'

it('reads entries by the names of their elements, character data and references too', async () => {
  const items = await readFeed(
    `<?xml version="1.0"?><rss version="2.0"><channel><title>All</title>
      <item><guid isPermaLink="false"> a </guid><title>A &amp; B</title><title>later</title>
        <description><![CDATA[<p>1 < 2 &amp; 3</p>]]></description><x:year>1999</x:year></item>
      <item><guid>b</guid><image><title>inside</title></image></item></channel></rss>`,
  )
  // The second title is dropped because the first one counts, and text of nested elements goes to
  // the outer member, as with `image`.
  expect(items.map((item) => Object.fromEntries(item))).toEqual([
    { guid: 'a', title: 'A & B', description: '<p>1 < 2 &amp; 3</p>', 'x:year': '1999' },
    { guid: 'b', image: 'inside' },
  ])
  // An `rss` root without items is a valid, empty feed, unlike an empty text.
  expect(await readFeed('<rss><channel></channel></rss>')).toEqual([])
})

it.each([
  ['a page', '<html><body><form>Sign in</form></body></html>'],
  ['nothing', ''],
  ['an endless nest', `<rss>${'<a>'.repeat(90_000)}`],
  ['paragraphs, which nest in a feed', `<rss>${'<p>'.repeat(90_000)}`],
])('fails with %s', async (_, text) => {
  const started = process.cpuUsage()
  await expect(readFeed(text)).rejects.toThrow(TypeError)
  // Microseconds of work, whatever else the machine does.
  expect(process.cpuUsage(started).user).toBeLessThan(1_000_000)
})
