import { expect, it } from 'vitest'
import { getIconByMode, getKeyByMode, getModeByKey } from './item-types'

it.each([
  [1, 'book', 'book-open-page-variant'],
  [2, 'movie', 'movie-open'],
  [3, 'sound', 'music-circle-outline'],
  [4, 'show', 'drama-masks'],
  [5, 'entertainment', 'gamepad-variant'],
])('knows type %d as %s', (type, key, icon) => {
  expect(getKeyByMode(type)).toBe(key)
  expect(getIconByMode(type)).toBe(icon)
  expect(getModeByKey(key)).toBe(type)
})

it.each([[0], [6], [-1], ['1'], [undefined]])('answers "all" for the type %j', (type) => {
  expect(getKeyByMode(type)).toBe('all')
  expect(getIconByMode(type)).toBe('file-question-outline')
})

it.each([['all'], ['5f3a'], ['constructor'], [-1]])('takes the key %j for books', (key) => {
  expect(getModeByKey(key)).toBe(1)
})
