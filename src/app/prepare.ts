import { statisticAtom, widgetConfigAtom, widgetDataAtom } from '@/state/statistics'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { userSettingAtom } from '@/state/user-setting'
import { restoreFont } from '@/utils/fonts/font-use'
import { startWidgetFeed } from '@/widgets/home-widgets'
import { HomeTab } from './screens'

const FONT_PATIENCE_MS = 1000

async function loadFont(): Promise<void> {
  const { fontFamily } = store.get(userSettingAtom)
  if (!fontFamily) return
  // A missing font leaves the platform's own; a late one comes while the app is there.
  const restored = restoreFont(fontFamily).catch((error: unknown) => {
    console.warn('[font]:', error)
  })
  await Promise.race([restored, new Promise((done) => setTimeout(done, FONT_PATIENCE_MS))])
}

/** Reads what the first screen shows: who is signed in, the settings, the font. Never fails. */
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
  await Promise.all([loadFont(), firstScreen])
}
