/*
 * Feeds HTML to readNote, from well-formed notes to broken markup and huge input, and checks the
 * blocks that come back. Where structure and text are enough, sketch folds the blocks into one
 * short string; looks and addresses are checked on the blocks themselves. Deep or very long input
 * must also stay within a bound of processor time.
 */
import { expect, test } from 'vitest'
import { ADDRESSES, noteWith } from './address-fixture'
import { type NoteBlock, readNote } from './note-blocks'
import { noteHtml } from './note-content'

/** A short form in which a note's blocks are easy to compare. */
function sketch(blocks: readonly NoteBlock[]): string {
  return blocks
    .map((block) => {
      if ('runs' in block) return `${block.tag}(${block.runs.map(({ text }) => text).join('|')})`
      if ('items' in block) {
        const items = block.items.map((item) => (item.marked ? '*' : '') + sketch(item.blocks))
        return `${block.tag}[${items.join(', ')}]`
      }
      if ('blocks' in block) return `${block.tag}[${sketch(block.blocks)}]`
      return block.tag
    })
    .join(' ')
}

const read = async (html: string) => sketch(await readNote(html))

// Where three breaks follow an "a", they lie in two runs, one of them bold, yet count together:
// the last ends the line, the other two become blank paragraphs. An empty paragraph alone gives
// nothing, as readNote drops a note of blank blocks.
test.each([
  ['<h1>A</h1><p>b <strong>c</strong> d</p>', 'h1(A) p(b |c| d)'],
  ['<ul><li><p>a</p><ol><li>b</li></ol></li></ul>', 'ul[*p(a) ol[*p(b)]]'],
  ['<ol>\n<p>x</p>\n<li>a</li>\n</ol>', 'ol[p(x), *p(a)]'],
  ['<blockquote><p>a</p><p>b</p></blockquote>c', 'blockquote[p(a) p(b)] p(c)'],
  ['<p>a</p><p></p><p><br></p><p>b<br></p>', 'p(a) p() p() p(b)'],
  ['<p>a<br>b</p>', 'p(a\nb)'],
  ['<p>a<b><br></b><br><br></p>b', 'p(a) p() p() p(b)'],
  ['<p>　　段首</p>\n<p>a\n   b  c</p>', 'p(　　段首) p(a b  c)'],
  ['plain\ntext &lt;b&gt;', 'p(plain\ntext <b>)'],
  ['<pre><code>a\n  b</code></pre>', 'pre(a\n  b)'],
  ['<p>a<img src="https://x.example/1.png">b</p>', 'p(a) img p(b)'],
  ['<p></p>', ''],
  // Broken markup
  ['<b>a<p>b</b>c', 'p(a) p(b) p(c)'],
  ['</div><li>a<li>b<', 'p(a) p(b<)'],
  ['<ul><iframe>x</iframe><li>a</ul>', 'ul[, *p(a)]'],
  ['<table><tr><td>a<td>b</table><unknown>c</unknown>', 'p(a) p(b) p(c)'],
])('%j is shown as %j', async (html, shown) => {
  expect(await read(html)).toBe(shown)
})

test('text keeps its look, and pictures their width and side', async () => {
  const [text, picture] = await readNote(
    '<p style="text-align: right; margin-left: 48px; color: red; position: fixed">a' +
      '<span style="font-weight: 700; text-decoration: underline">b</span></p>' +
      '<img src="//x.example/1.png" width="50%" alt="A" ' +
      'containerstyle="width: 90px; margin: 0 auto; position: fixed; top: 0" wrapperstyle="margin-top: 4px">',
  )
  expect(text).toEqual({
    tag: 'p',
    align: 'right',
    indent: 48,
    runs: [{ text: 'a' }, { text: 'b', bold: true, underline: true }],
  })
  // The 90 comes from containerstyle; the 50% of the attribute stays apart as the block's own
  // width. In "margin: 0 auto" the second value holds for both sides, hence center. No lower
  // margin is given, so PICTURE_MARGIN, 10, stands in.
  expect(picture).toEqual({
    tag: 'img',
    src: 'https://x.example/1.png',
    alt: 'A',
    width: '50%',
    style: { width: 90, borderRadius: undefined, alignSelf: 'center' },
    wrapperStyle: { marginTop: 4, marginBottom: 10 },
  })
})

test.each([
  '<script>alert(1)</script>',
  '<style>body{display:none}</style>',
  '<svg onload=alert(1)><a href="javascript:alert(1)">x</a></svg>',
  '<img src="javascript:alert(1)" onerror="alert(1)">',
  '<img src="data:image/svg+xml;base64,PHN2Zz4=">',
  '<img src="x" onerror=alert(1)>',
  '<iframe src="javascript:alert(1)"></iframe>',
  '<iframe src="file:///data/app.db"></iframe>',
  '<object data="x.swf">x</object><embed src="x.swf"><template><img src=x></template>',
  '<math><mtext><script>alert(1)</script></mtext></math>',
  '<link rel=stylesheet href="https://x.example/a.css"><meta http-equiv=refresh content="0;url=/">',
])('nothing is left of %s', async (html) => {
  // The paragraph in front makes blank leftovers visible: without it readNote would turn them into
  // an empty list.
  expect(await readNote(`<p>a</p>${html}`)).toEqual([{ tag: 'p', runs: [{ text: 'a' }] }])
})

test.each(ADDRESSES)('an address like %j is shown as %j', async (written, uses) => {
  const shown: typeof uses = {}
  for (const block of await readNote(noteWith(written))) {
    // A refused link leaves its text with an undefined href, which toEqual treats like a missing
    // key; a refused picture or page leaves no block at all.
    if ('runs' in block) shown.link = block.runs[0]?.href
    if (block.tag === 'img') shown.picture = block.src
    if (block.tag === 'iframe' && 'uri' in block.source) shown.page = block.source.uri
  }
  expect(shown).toEqual(uses)
})

test('deep nesting neither fails nor takes long, and keeps its text', async () => {
  const start = process.cpuUsage()
  expect(await read(`${'<b><div>'.repeat(900)}deep${'</div></b>'.repeat(900)}`)).toBe('p(deep)')
  // Five quotes become nested blocks, as many as MOST_NESTING allows; the other 495 only end
  // lines, and the text lands in the innermost block.
  const quoted = await read(`${'<blockquote>'.repeat(500)}deep`)
  expect(quoted).toBe(`${'blockquote['.repeat(5)}p(deep)${']'.repeat(5)}`)
  // The reader then shows the plain text.
  expect(await readNote('<i>'.repeat(300_000))).toEqual([])
  // Microseconds of work, whatever else the machine does.
  expect(process.cpuUsage(start).user).toBeLessThan(1_500_000)
})

const uri = 'https://a.example/'
const FRAMES = `<iframe src="${uri}"></iframe><iframe srcdoc="<h1>a</h1><img src='${uri}'>
  <iframe src='${uri}'></iframe><iframe srcdoc=x></iframe>"></iframe>`

// With a limit of 1 the second frame is read in place, so its heading and picture become blocks.
// That inner read has a limit of 0: its web page turns into a link, and its own srcdoc is dropped.
test.each([
  [2, 'iframe iframe'],
  [1, `iframe h1(a) img p(${uri})`],
  [0, `p(${uri}) h1(a) img p(${uri})`],
])('of many pages in a note %i are framed, the others are links and text', async (most, shown) => {
  expect(sketch(await readNote(FRAMES, { mostFrames: most }))).toBe(shown)
})

const MANY = 100_000

test.each([
  ['spaces in a text', `a${' '.repeat(MANY)}b`],
  ['spaces in a paragraph', `<p>a${' '.repeat(MANY)}b</p>`],
  ['spaces in a width', `<img src="https://a.example/b" width="1${' '.repeat(MANY)}x">`],
  ['elements that only seem to close each other', '<dd><p>'.repeat(MANY)],
  ['ends of other elements', '<b></i>'.repeat(MANY)],
  ['pages that it holds', '<iframe srcdoc=a></iframe>'.repeat(MANY / 20)],
  ['styles over styles', noteHtml(manyStyles(3000))],
])('somebody else’s note with many %s holds nothing up', async (_, html) => {
  const start = process.cpuUsage()
  // With no frames allowed, each of the 5,000 held pages is parsed in place instead of merely
  // being framed.
  await readNote(html, { mostFrames: 0 })
  // Microseconds of work, whatever else the machine does.
  expect(process.cpuUsage(start).user).toBeLessThan(1_500_000)
  expect(html.length).toBeLessThan(MANY * 10)
})

function manyStyles(count: number) {
  // For a count of 3000 the ranges start at 0 to 2999, each 3000 long: all of them cover character
  // 2999, and the last ends at 5999, within the 6000 characters.
  const ranges = Array.from({ length: count }, (_, offset) => ({ offset, length: count }))
  const inlineStyleRanges = ranges.map((range) => ({ ...range, style: 'BOLD' }))
  return { blocks: [{ text: 'x'.repeat(2 * count), inlineStyleRanges }] }
}
