/*
 * Checks ids by their form, and the named one against a fixed result.
 */
import { expect, it } from 'vitest'
import { isNameId, nameId, uuid } from './id'

it('makes the beginning of a random UUID, never the same one', () => {
  const ids = Array.from({ length: 1000 }, uuid)
  // Character 13 is the version; two fixed bits leave character 17 only 8, 9, a or b.
  for (const id of ids) expect(id).toMatch(/^[0-9a-f]{12}4[0-9a-f]{3}[89ab][0-9a-f]{7}$/)
  expect(new Set(ids).size).toBe(ids.length)
  expect(ids.some(isNameId)).toBe(false)
})

it('makes the beginning of the UUID that a name has for everybody', () => {
  const DNS = '6ba7b810-9dad-11d1-80b4-00c04fd430c8'
  const id = nameId(DNS, 'www.example.com')
  expect(id).toBe('2ed6657de927568b95e12665')
  expect(isNameId(id)).toBe(true)
})
