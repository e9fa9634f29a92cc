/*
 * Checks how covers are gathered without repeats and how a file ending is read from an address.
 */
import { expect, test } from 'vitest'
import type { SearchHit } from '@/types/search'
import { extensionOf, foundCovers, ownCovers } from './covers'

const A = 'https://covers.example/a.jpg'
const B = 'https://covers.example/b.jpg'

test.each([
  [{ image: A, customImage: B }, [B, A]],
  [{ image: A, customImage: A }, [A]],
  [{ image: A, customImage: '' }, [A]],
  [{ image: '', customImage: '' }, []],
])('the covers of %o', (covers, addresses) => {
  const own = ownCovers({ ...covers, origin: 'douban' })
  expect(own.map(({ image, customImage }) => customImage ?? image)).toEqual(addresses)
})

test('only other covers of nearly the same title are offered, each once', () => {
  const hit = (image: string, distance: number): SearchHit & { distance: number } => ({
    ...{ id: image + distance, title: '三体', author: [], type: 1, origin: 'weread' },
    image,
    distance,
  })
  // Traced in order: A is the current cover, the second B repeats the first, the empty address is
  // no picture, and a distance of 6 is already too far. One B remains.
  const hits = [hit(A, 0), hit(B, 1), hit(B, 2), hit('', 0), hit(`${B}?far`, 6)]
  expect(foundCovers(hits, A)).toEqual([{ image: B, origin: 'weread' }])
})

// A query is cut off first, and dots in the host or in an earlier folder do not count; without an
// ending, jpg is assumed.
test.each([
  ['https://covers.example/a.b.WEBP?x=1.png', 'WEBP'],
  ['https://covers.example/picture', 'jpg'],
  ['https://covers.example', 'jpg'],
  ['https://covers.example/a.jpg/../../x', 'jpg'],
])('%s ends in %s', (address, extension) => {
  expect(extensionOf(address)).toBe(extension)
})
