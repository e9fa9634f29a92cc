/*
 * Runs readBehindLock on a simulated phone that refuses its older entries while locked. One secret
 * is followed from a locked start through its move to a new name to its removal.
 */
import { expect, it } from 'vitest'
import { readBehindLock } from './behind-lock'

/** Gives what older versions stored only while it is unlocked. */
class Phone {
  locked = false
  values = new Map<string, { value: string; behindLock: boolean }>()
  private readonly waiting: (() => void)[] = []

  entries = {
    get: async (name: string): Promise<string | null> => {
      const entry = this.values.get(name)
      // A name without an entry gives null even when locked, so the look under the new name passes
      // and only the old entry throws.
      if (this.locked && entry?.behindLock === false) throw new Error('interaction is not allowed')
      return entry?.value ?? null
    },
    set: async (name: string, value: string): Promise<void> => {
      this.values.set(name, { value, behindLock: true })
    },
    remove: async (name: string): Promise<void> => {
      this.values.delete(name)
    },
  }

  /**
   * Undefined on an unlocked phone makes readBehindLock throw the error on instead of trying
   * again.
   */
  untilOpen = (): Promise<void> | undefined =>
    this.locked ? new Promise((resolve) => this.waiting.push(resolve)) : undefined

  unlock(): void {
    this.locked = false
    for (const goOn of this.waiting) goOn()
  }

  start = () => readBehindLock(this.entries, this.untilOpen)
}

it('waits for an unlocked phone rather than find nothing, and then needs none any more', async () => {
  const phone = new Phone()
  phone.values.set('token', { value: 'abc', behindLock: false })
  phone.locked = true
  const reading = phone.start().get('token')
  // Gives the read time to fail and start waiting. Unlocked at once, the phone would be open
  // before the old name is read, and no wait would be tested.
  await new Promise((resolve) => setTimeout(resolve))
  phone.unlock()
  expect(await reading).toBe('abc')

  // Locked again, the phone can answer only because the first read moved the value to an entry
  // made by `set`.
  phone.locked = true
  expect(await phone.start().get('token')).toBe('abc')
  await phone.start().set('token', 'def')
  expect(await phone.start().get('token')).toBe('def')
  await phone.start().set('token', '')
  expect(phone.values.size).toBe(0)
  expect(await phone.start().get('token')).toBeNull()
})

it('says when an unlocked phone cannot give a secret', async () => {
  const phone = new Phone()
  phone.entries.get = () => Promise.reject(new Error('lost key'))
  await expect(phone.start().get('token')).rejects.toThrow('lost key')
})
