import { preloadTexts } from '@/i18n/i18n'
import { preloadScreens } from './screens'

/** Prepares all that the first screen does without. */
export async function loadAhead(): Promise<void> {
  await Promise.all([preloadScreens(), preloadTexts()])
}
