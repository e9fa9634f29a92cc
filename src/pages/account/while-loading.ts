import { showLoading } from '@/utils/toast'

/** Longer than any one request, but another app may never answer: that must not block this one. */
const LONGEST_MS = 30000

/** Shows the loading indicator while something is under way. */
export async function whileLoading<T>(work: () => Promise<T>): Promise<T> {
  await showLoading(true, '', LONGEST_MS)
  try {
    return await work()
  } finally {
    await showLoading(false)
  }
}
