import { type WidgetConfig, widgetConfigAtom } from '@/state/statistics'
import { store } from '@/state/store'
import {
  clearWidgetPictures,
  keepWidgetPicture,
  widgetPictureName,
} from '@/views/statistics/widget-picture'

let last: Promise<unknown> = Promise.resolve()

/** A picture on its way is in no look yet: nothing may be cleared away until it has arrived. */
function inTurn<T>(work: () => Promise<T>): Promise<T | null> {
  const result = last.then(work).catch((error: unknown) => {
    console.warn('[widget look]:', error)
    return null
  })
  last = result
  return result
}

/** Removes the pictures that saved looks have left behind, `former` among them. */
export const clearPictures = (former: string) => inTurn(() => clearWidgetPictures(former))

/** Stores a look, with a newly picked picture as its background; null when that failed. */
export async function saveLook(look: WidgetConfig, picked = ''): Promise<WidgetConfig | null> {
  const former = widgetPictureName(store.get(widgetConfigAtom).bg)
  const saved = await inTurn(async () => {
    const next: WidgetConfig = picked
      ? { ...look, bg: { selected: 'image', data: await keepWidgetPicture(picked) } }
      : look
    await store.set(widgetConfigAtom, next)
    return next
  })
  // Without a picture in the new look, the former one can still be chosen again.
  if (saved?.bg?.selected === 'image') void clearPictures(former)
  return saved
}
