import { expect, test } from 'vitest'
import { boxText, type Member, namesOf, namesOfText } from './names'

const members: Member[] = [
  { id: 0, text: 'Smith, John', known: 'Smith, John' },
  { id: 1, text: ' 余华 ', known: '余华' },
  { id: 2, text: '' },
  { id: 3, text: '甲、乙' },
]

test('names that were there stay whole; what was typed is split', () => {
  expect(namesOf(members)).toEqual(['Smith, John', '余华', '甲', '乙'])
})

test.each([
  ['unchanged', boxText(members), ['Smith, John', '余华', '甲', '乙']],
  ['a changed line', 'Smith, Johnny\n余华', ['Smith', 'Johnny', '余华']],
  ['a pasted line', 'Smith, John\r\n丙、丁/戊；\r\n\r\n', ['Smith, John', '丙', '丁', '戊']],
  ['nothing', ' \n', []],
])('the box: %s', (_, text, names) => {
  expect(namesOfText(text, members)).toEqual(names)
})
