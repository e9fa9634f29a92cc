import { uuid } from '@/utils/id'

/** Of requests whose answer has not come yet, by all that they say. */
const keys = new Map<string, string>()

/**
 * Asks with a key that stays the same until an answer comes. By it the server recognises whoever asks
 * again for want of one: it does nothing twice, and answers as it did the first time.
 */
export async function withKey<T>(
  words: readonly unknown[],
  ask: (key: string) => Promise<T | null>,
): Promise<T | null> {
  const name = JSON.stringify(words)
  const key = keys.get(name) ?? uuid()
  keys.set(name, key)
  const answer = await ask(key)
  // Without a sign-in the server has not looked at it.
  if (answer !== null) keys.delete(name)
  return answer
}
