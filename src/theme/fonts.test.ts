import { expect, test } from 'vitest'
import { createFonts } from './fonts'

test('a stored size of 0 leaves letters that can be read', () => {
  expect(createFonts({ fontScale: 0, fontFamily: '' })).toEqual(
    createFonts({ fontScale: 1, fontFamily: '' }),
  )
})
