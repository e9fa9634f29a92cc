/*
 * Checks the HTML made from raw documents: a full one compared as a whole string, values that are
 * no document, and one with damaged parts.
 */
import { expect, test } from 'vitest'
import { HtmlParse } from './draft-html'

/**
 * An unstyled block, which becomes a paragraph unless the test gives another type.
 */
const block = (text: string, more: object = {}) => ({ key: 'k', text, type: 'unstyled', ...more })

test('a raw document keeps its blocks, styles, links and pictures', () => {
  const html = HtmlParse({
    blocks: [
      block('读后感', { type: 'header-two', data: { 'text-align': 'center' } }),
      block('粗斜体 a<b', {
        inlineStyleRanges: [
          { offset: 0, length: 2, style: 'BOLD' },
          { offset: 1, length: 2, style: 'ITALIC' },
        ],
        entityRanges: [{ offset: 4, length: 3, key: 0 }],
      }),
      block('one', { type: 'unordered-list-item' }),
      block('inner', { type: 'ordered-list-item', depth: 1 }),
      block('two', { type: 'unordered-list-item' }),
      block('1', { type: 'ordered-list-item' }),
      block(' ', { type: 'atomic', entityRanges: [{ offset: 0, length: 1, key: 1 }] }),
      block('a\nb', { type: 'blockquote' }),
    ],
    entityMap: {
      0: { type: 'LINK', data: { url: 'https://example.com/?a="1"&b=2' } },
      1: { type: 'IMAGE', data: { src: 'https://example.com/1.png', alt: 'A "cat"' } },
    },
  })
  // Bold covers letters 0 and 1, italic 1 and 2, so the middle letter gets both tags and the text
  // is cut around it. The inner list lies within the li of "one", which closes only when "two"
  // arrives at depth 0.
  expect(html).toBe(
    '<h2 style="text-align: center">读后感</h2>' +
      '<p><strong>粗</strong><em><strong>斜</strong></em><em>体</em> ' +
      '<a href="https://example.com/?a=&quot;1&quot;&amp;b=2">a&lt;b</a></p>' +
      '<ul><li>one<ol><li>inner</li></ol></li><li>two</li></ul><ol><li>1</li></ol>' +
      '<figure><img src="https://example.com/1.png" alt="A &quot;cat&quot;"></figure>' +
      '<blockquote>a<br>b</blockquote>',
  )
})

// A string is refused even if it is HTML already; the objects and arrays pass that check but yield
// no blocks.
test.each([undefined, null, '', '<p>Hello</p>', {}, [], { blocks: 'x' }, { blocks: [] }])(
  'what is no raw document gives no HTML: %j',
  (content) => expect(HtmlParse(content)).toBe(''),
)

test('damaged blocks are read as far as they go', () => {
  // The null block becomes an empty paragraph. Key 9 finds no entity, so its text stays unwrapped,
  // and the huge depth has no effect outside a list.
  const content = {
    blocks: [null, { text: 'a', entityRanges: [{ offset: 0, length: 1, key: 9 }], depth: 1e9 }],
    entityMap: null,
  }
  expect(HtmlParse(content)).toBe('<p></p><p>a</p>')
})
