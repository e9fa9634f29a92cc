/*
 * Checks the way from a note and its work to the slots of a card, one step at a time: cutting and
 * sizing the text, hiding empty slots, gathering the elements, choosing the signature and reading
 * the stored document. The functions are called directly, without drawing a card.
 */
import { expect, test } from 'vitest'
import type { SharedNote, SharedWork } from '@/types/share'
import {
  buildFeedShareElements,
  getFeedShareLayout,
  parseRichBody,
  signatureOf,
} from './feed-share'

const letters = (count: number): string => 'a'.repeat(count)

// A row without an id is for 'archive', and one without a text expects the body unchanged. The
// limit of 90 includes the ellipsis, so 95 letters leave 89 and the sign. The emoji takes two
// units, the 89th and 90th; a cut after 89 would split it, so it goes entirely and 88 letters
// remain.
test.each([
  { name: 'white space counts once', body: ' a \n\n b ', text: 'a b', tier: 'short' },
  { name: 'as much as fits stays whole', id: 'poster', body: letters(90), tier: 'medium' },
  { id: 'poster', name: 'more is cut', body: letters(95), text: `${letters(89)}…`, tier: 'medium' },
  {
    id: 'poster',
    name: 'no half of a character is left',
    body: `${letters(88)}😀${letters(9)}`,
    text: `${letters(88)}…`,
    tier: 'medium',
  },
  { name: 'the others never cut', id: 'quote', body: letters(9000), tier: 'long' },
  { name: 'short', body: letters(60), tier: 'short' },
  { name: 'medium begins', body: letters(61), tier: 'medium' },
  { name: 'medium ends', body: letters(200), tier: 'medium' },
  { name: 'long', body: letters(201), tier: 'long' },
])('the text of a card: $name', ({ id = 'archive', body, text = body, tier }) => {
  const layout = getFeedShareLayout(id, { body })
  expect(layout.slots.body).toEqual({ visible: true, text })
  // The tier is measured on the text after cutting, which is why 95 letters on a poster are still
  // medium.
  expect(layout.tier).toBe(tier)
})

test('a card shows what there is, and quotations no cover', () => {
  const elements = { cover: 'c', title: 't', rating: 0.5, body: 'b', dateText: 'd', nickname: 'n' }
  // Hidden slots become empty arrays, which flatMap drops; the rest keep the order in which the
  // layout lists them.
  const shownOn = (id: string, given = {}) =>
    Object.entries(getFeedShareLayout(id, given).slots).flatMap(([name, slot]) =>
      slot.visible ? `${name}: ${slot.text}` : [],
    )
  const texts = ['title: t', 'rating: 0.5', 'body: b', 'date: d', 'nickname: n']
  expect(shownOn('archive', elements)).toEqual(['cover: c', ...texts])
  // An unknown id falls back to the first template, so the cover is shown as on 'archive'.
  expect(shownOn('unknown', elements)).toEqual(['cover: c', ...texts])
  expect(shownOn('quote', elements)).toEqual(texts)
  expect(shownOn('archive')).toEqual([])
  // A title of white space counts as missing, because slots are trimmed before they are judged.
  expect(shownOn('quote', { title: ' ' })).toEqual([])
})

/**
 * Date counts months from zero, so 2 is March and the card says 2026.03.05.
 */
const note: SharedNote = {
  id: 'n',
  owner: 'wu',
  nickname: 'Wu',
  content: 'text',
  contentJSON: '',
  time: new Date(2026, 2, 5).getTime(),
}

// The thumb is in tenths of a star, so 45 gives 4.5, and both -1 and a missing one give null. An
// empty list of authors gives way to the publisher, and a custom image wins over the usual one.
test.each<[name: string, work: SharedWork, shown: object]>([
  [
    'an own record',
    { title: 'Dune', author: ['A', 'B', 'C'], thumb: 45, image: 'i', customImage: 'https://own/c' },
    { title: 'Dune', creator: 'A / B 等', rating: 4.5, cover: 'https://own/c' },
  ],
  ['only a publisher', { author: [], publisher: 'P', thumb: 5 }, { creator: 'P', rating: 0.5 }],
  ['nothing known', {}, { title: '', creator: '', rating: null, cover: '' }],
  ['no rating', { thumb: -1 }, { rating: null }],
])('a note about a work with %s', (_, work, shown) => {
  const elements = buildFeedShareElements(note, work, 'Wu')
  // Only the fields named in a row are compared, along with the three that come from the note or
  // the signature.
  expect(elements).toMatchObject({ body: 'text', dateText: '2026.03.05', nickname: 'Wu', ...shown })
})

test('a note is signed by its author alone', () => {
  const user = { uid: 'me', nickname: 'Lin' }
  // For the user's own note the present nickname replaces the one stored with it.
  expect(signatureOf({ owner: 'me', nickname: 'an older name' }, user)).toBe('Lin')
  expect(signatureOf(note, user)).toBe('Wu')
  // Another person's note without a name stays unsigned and does not take the user's.
  expect(signatureOf({ owner: 'wu', nickname: '' }, user)).toBe('')
  expect(signatureOf({ owner: '', nickname: '' }, user)).toBe('')
})

test('the layout of old notes is that of their raw document', () => {
  expect(parseRichBody(' <p>a</p> ')).toBe('<p>a</p>')
  // A document of blocks is converted to HTML, while an object without blocks counts as having no
  // layout, and the card then uses the plain text.
  expect(parseRichBody({ blocks: [{ text: 'old', type: 'header-one' }] })).toBe('<h1>old</h1>')
  expect(parseRichBody({ odd: true })).toBe('')
})
