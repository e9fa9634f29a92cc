import { knownReason } from '@/i18n/known-reason'

/**
 * What the work answers; a failure is logged and answered with `failed`. One that the user can do
 * something about rises instead: whoever waits tells the reason.
 */
export async function tryWrite<T, F>(
  name: string,
  failed: F,
  work: () => Promise<T>,
): Promise<T | F> {
  try {
    return await work()
  } catch (error) {
    if (knownReason(error)) throw error
    console.warn(`[${name}]:`, error)
    return failed
  }
}
