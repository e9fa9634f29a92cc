/*
 * Runs keptWithApp on stores in memory to check that a secret without its mark is not given out.
 */
import { expect, it } from 'vitest'
import { keptWithApp } from './kept-with-app'

const memory = () => {
  const values = new Map<string, string>()
  return {
    values,
    get: async (name: string) => values.get(name) || null,
    set: async (name: string, value: string) => void values.set(name, value),
    remove: async (name: string) => void values.delete(name),
  }
}

it('forgets what the phone has kept of an earlier installation', async () => {
  const phone = memory()
  const before = keptWithApp(phone, memory())
  await before.set('token', 'old')
  expect(await before.get('token')).toBe('old')

  // The same secrets with empty marks act as a new installation.
  const after = keptWithApp(phone, memory())
  expect(await after.get('token')).toBeNull()
  // Reading without a mark has also blanked the old secret.
  expect(phone.values.get('token')).toBe('')
  await after.set('token', 'new')
  expect(await after.get('token')).toBe('new')
  // A blank value removes the mark, so the next read finds none.
  await after.set('token', '')
  expect(await after.get('token')).toBeNull()
})
