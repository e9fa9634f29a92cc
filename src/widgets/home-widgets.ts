import { NmWidget } from '@/platform/home-widget'
import { widgetConfigAtom, widgetDataAtom } from '@/state/statistics'
import { store } from '@/state/store'
import { onWidgetsDue } from '@/state/widget-feed'
import { daysInYear } from '@/utils/days'

/** The widgets read a missing picture as "none" by this name. */
const NO_PICTURE = 'unknown_nm_1212.png'

const fileName = (path: string): string => path.split('/').at(-1) ?? ''

/** Hands the home-screen widgets this year's numbers and their looks. */
function sendWidgets(): void {
  const data = store.get(widgetDataAtom)
  if (!NmWidget || !data.score) return
  const { theme, bg, shape } = store.get(widgetConfigAtom)
  const year = new Date().getFullYear()
  const send = (key: string, value: unknown) =>
    NmWidget?.sendMessageWithString(key, JSON.stringify(value))
  try {
    send('score', data.score[year] ?? Array(daysInYear(year)).fill(0))
    send(
      'count',
      [
        data.book_todo,
        data.book_doing,
        data.book_done,
        data.movie_todo,
        data.movie_doing,
        data.movie_done,
      ].map((byYear) => byYear?.[year] ?? 0),
    )
    send('history', data.history ?? {})
    if (theme && bg && shape) {
      send('theme', theme.data)
      send('shape', shape.data)
      const picture = bg.selected === 'image' ? fileName(String(bg.data)) : NO_PICTURE
      NmWidget.sendMessageWithString('backgroundImageFileName', picture)
      if (bg.selected !== 'image') send('bg', bg.data)
    }
    NmWidget.reload()
  } catch (error) {
    console.error('[widgets]:', error)
  }
}

/** From now on the widgets follow the numbers and the looks. */
export const startWidgetFeed = (): void => onWidgetsDue(sendWidgets)
