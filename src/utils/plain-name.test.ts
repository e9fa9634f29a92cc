/*
 * Checks that plainName strips what nobody sees from a name yet leaves joined emoji whole, and
 * that lookOf gives equal keys to names that look alike.
 */
import { expect, it } from 'vitest'
import { lookOf, plainName } from './plain-name'

it.each([
  [' 晨读人 ', '晨读人'],
  ['Ann\u202Egnp', 'Anngnp'],
  ['Ann\u200b', 'Ann'],
  ['\u200b\u200d \ufeff', ''],
  ['Ann\nB.', 'Ann B.'],
  ['👨‍👩‍👧 home', '👨‍👩‍👧 home'],
  ['❤️', '❤️'],
  ['\u3164', ''],
  ['\u2800 \ufe0f\u{e0041}', ''],
  ['An\u00adn', 'Ann'],
])('shows %j as %j', (text, name) => {
  expect(plainName(text)).toBe(name)
})

it.each([
  'anna',
  'Anna\u00ad',
  'An\u200dna',
  'Anna\ufe0f',
  'Anna\u{e0041}',
  '\u3164Anna\u2800',
  'Ａnna',
  'Аnnа',
  'ΑΝΝΑ',
])('%j looks like Anna', (name) => {
  expect(lookOf(name)).toBe(lookOf('Anna'))
})

it('tells names apart that look different', () => {
  // Cyrillic "Анна" stays apart because its н maps to the Latin h, which gives "ahha".
  const names = ['Anna', 'Anna B', 'AnnaB', 'Ánna', 'Анна', 'Жанна', '安娜', '👨', '👨👩']
  expect(new Set(names.map(lookOf)).size).toBe(names.length)
  expect(lookOf('e\u0301')).toBe(lookOf('é'))
})
