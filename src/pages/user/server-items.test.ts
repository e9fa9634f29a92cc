/*
 * Checks that convertObjToItems fills the gaps of a server entry, keeps its owner's opinion out of
 * `work`, and leaves out unusable entries without losing the rest.
 */
import { expect, test } from 'vitest'
import type { ServerUserItem } from '@/types/server'
import { convertObjToItems } from './server-items'

/**
 * The did is 8 in `info` and 7 beside it, so the expected 7 shows that the outer one wins.
 */
const item: ServerUserItem = {
  objectId: 'a',
  itemSrc: {
    did: '7',
    info: '{"title":"Dune","author":"Herbert","did":"8","status":1,"tickets":{"fileId":"1"}}',
    image: 'a.jpg',
    type: 2,
    origin: 'tmdb',
  },
  stime: '2024-01-01',
  etime: null,
  timeInfo: '[]',
  labelInfo: 'null',
  tickets: '{"mediaType":"tv","fileId":"1"}',
  thumb: 40,
}

test('a work of another user has all that rows show, and a round even when none was written', () => {
  const [shown] = convertObjToItems([item])
  expect(shown).toMatchObject({
    id: 'a',
    did: '7',
    title: 'Dune',
    author: ['Herbert'],
    thumb: 40,
    timeInfo: [{ stime: '2024-01-01', etime: '' }],
    labelInfo: [],
    status: 0,
  })
  const { title, did, type, mediaType, ...rest } = shown?.work ?? {}
  expect([title, did, type, mediaType]).toEqual(['Dune', '7', 2, 'tv'])
  // The user's own record of it begins without the other one's state, rating and files.
  for (const foreign of ['id', 'status', 'thumb', 'tickets'])
    expect(rest).not.toHaveProperty(foreign)
})

test('an odd entry does not take the others along', () => {
  // Broken tickets cost an entry no more than its media type, so b stays while the four before it
  // drop out.
  const odd = [null, 'x', {}, { ...item, itemSrc: null }, { ...item, objectId: 'b', tickets: '{' }]
  expect(convertObjToItems([...odd, item]).map(({ id }) => id)).toEqual(['b', 'a'])
  expect(convertObjToItems('{')).toEqual([])
})
