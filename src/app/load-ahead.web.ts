import { preloadTexts } from '@/i18n/i18n'
import { preloadPolicies } from '@/kit/policy/usePolicyText'
import { readEditorPage } from '@/platform/editor-page'
import { preloadScreens } from './screens'

/**
 * Fetches all that the first screen does without, the screens first. A page may stay open for days: by then
 * the network can be gone, or an update of the server has replaced these files.
 */
export async function loadAhead(): Promise<void> {
  await Promise.all([preloadScreens(), preloadTexts()])
  await Promise.all([
    readEditorPage(),
    import('@/utils/parsers'),
    import('fflate'),
    import('@/constants/data/areas.json'),
    preloadPolicies(),
  ])
}
