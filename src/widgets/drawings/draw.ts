/*
 * Picks the drawing of a widget and runs it once the settings and the language are ready. The
 * drawings are synchronous and translate as they go, so both must be awaited before one starts.
 */
import { i18n, t } from '@/i18n/i18n'
import { languageOfMode } from '@/i18n/locale'
import type { HomeWidget, WidgetOccasion } from '@/platform/home-screen'
import type { KeptTexts } from '@/platform/home-widget'
import { store } from '@/state/store'
import { userSettingAtom } from '@/state/user-setting'
import type { WidgetScene } from '@/types/widget-scene'
import { createPauses } from '@/utils/timing'
import { drawCalendar } from './calendar'
import type { Drawing } from './kept'
import { drawMonth } from './month'
import { drawYear } from './year'

const DRAWINGS: Record<HomeWidget, Drawing> = {
  NomraYear: drawYear,
  NomraMonth: drawMonth,
  NomraCalendar: drawCalendar,
}

const pause = createPauses()

/** The app may have been woken for this alone, so nothing is read yet but what the widgets keep. */
export async function drawWidget(
  { widget, ...occasion }: WidgetOccasion,
  texts: KeptTexts,
): Promise<WidgetScene> {
  // Without this the store could still hold the default language mode when it is read below.
  await userSettingAtom.load()
  const language = languageOfMode(store.get(userSettingAtom).languageMode)
  if (i18n.language !== language) await i18n.changeLanguage(language)
  await pause()
  return DRAWINGS[widget]({ ...occasion, texts }, t)
}
