/*
 * Checks the geometry and release rules behind zooming, page turning and closing with plain
 * numbers, so no gesture or view is needed. Places are offsets from the middle of the window, and
 * page moves are shares of a page. The last group chains the functions: covering gives the size at
 * zoom 1, reach the farthest offset, and shownPart turns both into shares of the picture.
 */
import { describe, expect, test } from 'vitest'
import { closesPreview, covering, fitted, reach, restingPage, shownPart, zoomedPlace } from './zoom'

const phone = { width: 400, height: 800 }

test('a picture fits by its longer side, and one of unknown size fills the window', () => {
  expect(fitted({ width: 2000, height: 1000 }, phone)).toEqual({ width: 400, height: 200 })
  expect(fitted({ width: 100, height: 400 }, phone)).toEqual({ width: 200, height: 800 })
  expect(fitted({ width: 0, height: 0 }, phone)).toEqual(phone)
})

test('a side that is shorter than the window does not move', () => {
  expect(reach(200, 800, 2)).toBe(0)
  expect(reach(400, 400, 2)).toBe(200)
})

test('the point under the fingers stays where it is', () => {
  // The fingers hold the point 100 right of the middle; at double size it has to come back.
  expect(zoomedPlace(0, 100, 1, 2)).toBe(-100)
  // Zooming back undoes the step above: 100 - (100 + 100) * 1 / 2 = 0.
  expect(zoomedPlace(-100, 100, 2, 1)).toBe(0)
})

describe('a released page', () => {
  test.each([
    ['a short slow move', 1, 0.2, 0, 1],
    ['a long move', 1, 0.4, 0, 2],
    ['a flick to the next', 1, 0.1, -900, 2],
    ['a flick back after all', 1, 0.1, 900, 1],
    ['a move past the first', 0, -0.4, 0, 0],
    ['a move past the last', 4, 0.4, -900, 4],
  ])('%s', (_, from, moved, speed, rest) => {
    // Speed counts only against the sign of the move: 0.1 with -900 turns from page 1 to 2, while
    // 0.1 with 900 stays. With five pages the result is held within 0 to 4.
    expect(restingPage(from, moved, speed, 5)).toBe(rest)
  })
})

test('only a clear move down closes', () => {
  expect(closesPreview(60, 200)).toBe(false)
  expect(closesPreview(150, 0)).toBe(true)
  // 40 is short of the distance that closes by itself, but beyond the 20 from which a fast release
  // is enough.
  expect(closesPreview(40, 1200)).toBe(true)
  expect(closesPreview(-300, -2000)).toBe(false)
})

describe('the part of a picture in its frame', () => {
  const frame = { width: 300, height: 300 }
  const picture = covering({ width: 2000, height: 1000 }, frame)

  test('is the middle at first', () => {
    expect(picture).toEqual({ width: 600, height: 300 })
    expect(shownPart(picture, frame, 1, 0, 0)).toEqual({ x: 0.25, y: 0, width: 0.5, height: 1 })
  })

  test('begins at the left edge once the picture is moved all the way to the right', () => {
    // (600 * 2 - 300) / 2 = 450, which is 0.375 of the 1200 wide picture and so cancels the 0.375
    // left of a centred part.
    const farRight = reach(picture.width, frame.width, 2)
    const part = shownPart(picture, frame, 2, farRight, 0)
    expect(part).toEqual({ x: 0, y: 0.25, width: 0.25, height: 0.5 })
  })
})
