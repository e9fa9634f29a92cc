import { expect, it } from 'vitest'
import { plainName } from './plain-name'

it.each([
  [' 晨读人 ', '晨读人'],
  ['Ann\u202Egnp', 'Anngnp'],
  ['Ann\u200b', 'Ann'],
  ['\u200b\u200d \ufeff', ''],
  ['Ann\nB.', 'Ann B.'],
  ['👨‍👩‍👧 home', '👨‍👩‍👧 home'],
])('shows %j as %j', (text, name) => {
  expect(plainName(text)).toBe(name)
})
