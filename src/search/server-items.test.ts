/*
 * Checks how a work of another user is converted when its texts are empty, missing or broken.
 */
import { expect, test } from 'vitest'
import type { ServerUserItem } from '@/types/server'
import { convertObjToItems } from './server-items'

test('a work of another user has a round even when none was written', () => {
  // "[]" and "null" are valid JSON that hold nothing, and `tickets` is missing altogether.
  const item: ServerUserItem = {
    objectId: 'a',
    itemSrc: { did: '7', info: '{"title":"Dune"}', image: 'a.jpg', type: 1, origin: 'douban' },
    stime: '2024-01-01',
    etime: null,
    timeInfo: '[]',
    labelInfo: 'null',
  }
  expect(convertObjToItems([item])).toMatchObject([
    {
      id: 'a',
      did: '7',
      info: { title: 'Dune' },
      timeInfo: [{ stime: '2024-01-01', etime: null }],
      labelInfo: [],
      tickets: {},
      influence: 0,
      status: 0,
    },
  ])
  // Text that is no JSON fails the whole list.
  expect(() => convertObjToItems([{ ...item, tickets: '{' }])).toThrow()
})
