import { type TextKey, t } from '@/i18n/i18n'
import { showMsg, whileLoading } from '@/utils/toast'

/** Does what may fail in front of the user, who is told so then. Answers whether it is done. */
export async function attempt(work: () => Promise<unknown>, failure: TextKey): Promise<boolean> {
  try {
    await whileLoading(work)
    return true
  } catch (error) {
    // The message only: an address may hold a key.
    console.warn('[account]:', error instanceof Error ? error.message : 'failed')
    showMsg(t(failure))
    return false
  }
}
