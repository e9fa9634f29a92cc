import { showLoading } from '@/utils/toast'

/** Longer than any one request, but another app may never answer: that must not block this one. */
const LONGEST_MS = 30000

/** Shows the loading indicator while something is under way. */
export async function whileLoading<T>(
  work: () => Promise<T>,
  { text = '', longest = LONGEST_MS } = {},
): Promise<T> {
  await showLoading(true, text, longest)
  try {
    return await work()
  } finally {
    await showLoading(false)
  }
}
