import type { Database } from '@/db/database'
import { onForegroundChange } from '@/platform/app-state'
import { drawWidgetsWith, NmWidget, NO_PICTURE } from '@/platform/home-widget'
import { widgetConfigAtom, widgetDataAtom } from '@/state/statistics'
import { store } from '@/state/store'
import { onWidgetsDue, scheduleWidgets } from '@/state/widget-feed'
import { daysInYear } from '@/utils/days'
import { lastPart } from '@/utils/text'

/** Hands the home-screen widgets this year's numbers, none while nobody is signed in, and their looks. */
async function sendYear(): Promise<void> {
  const data = store.get(widgetDataAtom)
  const { theme, bg, shape } = store.get(widgetConfigAtom)
  const year = new Date().getFullYear()
  const texts: Record<string, unknown> = {
    year,
    score: data.score?.[year] ?? Array(daysInYear(year)).fill(0),
    count: [
      data.book_todo,
      data.book_doing,
      data.book_done,
      data.movie_todo,
      data.movie_doing,
      data.movie_done,
    ].map((byYear) => byYear?.[year] ?? 0),
    history: data.history ?? {},
  }
  if (theme && bg && shape) {
    texts.theme = theme.data
    texts.shape = shape.data
    if (bg.selected !== 'image') texts.bg = bg.data
    const picture = bg.selected === 'image' ? lastPart(String(bg.data)) : NO_PICTURE
    await NmWidget?.sendMessageWithString('backgroundImageFileName', picture)
  }
  for (const [key, value] of Object.entries(texts)) {
    await NmWidget?.sendMessageWithString(key, JSON.stringify(value))
  }
  await NmWidget?.reload()
}

const report = (error: unknown) => console.error('[widgets]:', error)

/** From now on the widgets follow the numbers, the looks and the calendar's days. */
export function startWidgetFeed(): void {
  if (!NmWidget) return
  onWidgetsDue(() => void sendYear().catch(report))
  onForegroundChange((active) => {
    if (active) scheduleWidgets()
  })
}

/** Lets the home screen have its widgets drawn, also while no screen of the app is open. */
export const drawHomeWidgets = (): void =>
  drawWidgetsWith(async (...asked) => (await import('./drawings/draw')).drawWidget(...asked))

/** From now on the month and the calendar on the home screen follow the record. */
export function feedWidgets(database: Database): () => void {
  if (!NmWidget) return () => {}
  let stop: (() => void) | undefined
  let stopped = false
  import('./follow-record')
    .then(({ followRecord }) => {
      if (!stopped) stop = followRecord(database)
    })
    .catch(report)
  return () => {
    stopped = true
    stop?.()
  }
}
