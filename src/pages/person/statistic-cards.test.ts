/*
 * Checks which types get a card on the statistics page, and how wide the cards are on strips of
 * several widths.
 */
import { expect, it } from 'vitest'
import type { HeadTab, HeadTabFilter } from '@/types/head-tab'
import { cardTypes, cardWidth } from './statistic-cards'

/**
 * Only its presence matters to cardTypes: a tab that carries a filter is one of the user's own and
 * gets no card.
 */
const filter: HeadTabFilter = {
  year: -1,
  type: 'book',
  status: -2,
  mode: -1,
  thumb: 5,
  shia: -1,
  label: -1,
  channel: -1,
  desc: '',
}

// An empty choice means all types, but a choice whose tabs are all hidden means none.
it.each<[string, HeadTab[] | undefined, string[]]>([
  ['all types without a choice', undefined, ['book', 'movie', 'sound', 'show', 'entertainment']],
  ['all types for an empty choice', [], ['book', 'movie', 'sound', 'show', 'entertainment']],
  [
    "Home's order without hidden and own tabs",
    [{ key: 'show' }, { key: 'book', hidden: true }, { key: 'x1', filter }, { key: 'movie' }],
    ['show', 'movie'],
  ],
  ['none when all are hidden', [{ key: 'book', hidden: true }], []],
])('shows cards of %s', (_case, headTabs, types) => {
  expect(cardTypes(headTabs)).toEqual(types)
})

// One layout unit is one point here: cards lie 8 apart, and 12 are kept for the next one.
it.each([
  [1, 360, 360],
  [2, 360, 176],
  [3, 360, 170],
  [5, 360, 170],
  [5, 1000, 193.6],
  [3, 0, 0],
])('%i cards on a strip of %i are %f wide', (cards, strip, width) => {
  // With 180 as the least width, three cards on 360 show two: (360 - 8 - 12) / 2 = 170. On 1000
  // all five fit: (1000 - 32) / 5 = 193.6. A strip of 0 would come out negative and is held at 0.
  expect(cardWidth(strip, cards, 180)).toBe(width)
})
