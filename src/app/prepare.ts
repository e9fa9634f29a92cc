import { i18n } from '@/i18n/i18n'
import { languageOfMode } from '@/i18n/locale'
import { statisticAtom, widgetConfigAtom, widgetDataAtom } from '@/state/statistics'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { userSettingAtom } from '@/state/user-setting'
import { scheduleWidgets } from '@/state/widget-feed'
import { restoreFont } from '@/utils/fonts/font-use'
import { startWidgetFeed } from '@/widgets/home-widgets'
import { HomeTab } from './screens'

const PATIENCE_MS = 1000

/** What takes longer comes while the app is there. */
const withPatience = (work: Promise<unknown>) =>
  Promise.race([work, new Promise((done) => setTimeout(done, PATIENCE_MS))])

async function loadFont(): Promise<void> {
  const { fontFamily } = store.get(userSettingAtom)
  if (!fontFamily) return
  // A missing font leaves the platform's own.
  const restored = restoreFont(fontFamily).catch((error: unknown) => {
    console.warn('[font]:', error)
  })
  await withPatience(restored)
}

/** Reads what the first screen shows: who is signed in, the settings, the texts, the font. Never fails. */
export async function prepare(): Promise<void> {
  startWidgetFeed()
  const firstScreen = HomeTab.preload().catch(() => {
    // Home itself says so, and can be tried again.
  })
  const cells = [userInfoAtom, userSettingAtom, statisticAtom, widgetDataAtom, widgetConfigAtom]
  const results = await Promise.allSettled(cells.map((cell) => cell.load()))
  for (const result of results) {
    // The app starts with defaults rather than not at all.
    if (result.status === 'rejected') console.error('[settings]:', result.reason)
  }
  scheduleWidgets()
  const texts = i18n.changeLanguage(languageOfMode(store.get(userSettingAtom).languageMode))
  await Promise.all([loadFont(), firstScreen])
  await withPatience(texts)
}
