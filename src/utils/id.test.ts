import { expect, it } from 'vitest'
import { uuid } from './id'

it('makes the beginning of a random UUID, never the same one', () => {
  const ids = Array.from({ length: 1000 }, uuid)
  for (const id of ids) expect(id).toMatch(/^[0-9a-f]{12}4[0-9a-f]{3}[89ab][0-9a-f]{7}$/)
  expect(new Set(ids).size).toBe(ids.length)
})
