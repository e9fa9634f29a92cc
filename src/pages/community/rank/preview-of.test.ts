/*
 * Checks which catalogue and number `previewOf` gives a work, depending on what the entry itself
 * names.
 */
import { expect, test } from 'vitest'
import type { RankEntry } from '@/types/platform'
import { previewOf } from './preview-of'

const PAIRS = [{ id: '9', origin: 'douban' }]

test.each<[Partial<RankEntry>, object]>([
  // The entry's own number may be that of another catalogue.
  [
    { did: '7', origin: '', originList: PAIRS },
    { did: '9', origin: 'douban' },
  ],
  [
    { did: '7', origin: 'tmdb', originList: PAIRS },
    { did: '7', origin: 'tmdb' },
  ],
  [
    { did: '', origin: 'tmdb', originList: PAIRS },
    { did: '5', origin: 'tmdb' },
  ],
  [{ did: '' }, { did: '5' }],
])('of %j the preview gets %j', (entry, expected) => {
  // The base has id 5 and no pairs, and each case overrides it; a `did` of 5 therefore shows the
  // fallback to the entry's id.
  const preview = previewOf({ id: '5', originList: [], ...entry })
  expect(preview).toMatchObject({ id: '5', ...expected })
  expect(preview).not.toHaveProperty('originList')
})
