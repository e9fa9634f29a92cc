/*
 * Checks which loads a page within a note may make, before and after it has loaded.
 */
import { expect, test } from 'vitest'
import { mayLoad } from './frame-request'

const url = 'https://a.example/'

// The last two columns are the answers before and after loading. Only a move of the page itself
// changes between them; links and other schemes are refused both times, a frame's own page is
// allowed both times.
test.each([
  ['a page that has moved, on Android', { url }, true, false],
  [
    'a page that has moved, on iOS',
    { url, isTopFrame: true, navigationType: 'other' },
    true,
    false,
  ],
  [
    'a link before all is there, on iOS',
    { url, isTopFrame: true, navigationType: 'click' },
    false,
    false,
  ],
  ['a frame within the page', { url, isTopFrame: false, navigationType: 'other' }, true, true],
  ['a link in such a frame', { url, isTopFrame: false, navigationType: 'click' }, false, false],
  ['another app', { url: 'weixin://dl' }, false, false],
  ['another app out of a frame', { url: 'tel:110', isTopFrame: false }, false, false],
])('within a note: %s', (_, request, first, later) => {
  expect([mayLoad(request, false), mayLoad(request, true)]).toEqual([first, later])
})
