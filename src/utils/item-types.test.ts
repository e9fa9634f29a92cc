/*
 * Checks that types and keys lead back to each other and that unknown ones get a fallback.
 */
import { expect, it } from 'vitest'
import { getIconByMode, getKeyByMode, getModeByKey } from './item-types'

it.each([1, 2, 3, 4, 5])('finds type %d by its own key', (type) => {
  expect(getModeByKey(getKeyByMode(type))).toBe(type)
})

it.each([[0], [6], [-1], ['1'], [undefined]])('answers "all" for the type %j', (type) => {
  expect(getKeyByMode(type)).toBe('all')
  expect(getIconByMode(type)).toBe('file-question-outline')
})

// A plain object would find an inherited member under `constructor`.
it.each([['all'], ['5f3a'], ['constructor'], [-1]])('takes the key %j for books', (key) => {
  expect(getModeByKey(key)).toBe(1)
})
