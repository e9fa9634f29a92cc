import { type WidgetConfig, widgetConfigAtom } from '@/state/statistics'
import { store } from '@/state/store'
import { Turns } from '@/utils/turns'
import {
  clearWidgetPictures,
  keepWidgetPicture,
  widgetPictureName,
} from '@/views/statistics/widget-picture'

const turns = new Turns()

/** Removes the pictures that saved looks have left behind, `former` among them. */
export const clearPictures = (former: string): Promise<void> =>
  // A picture on its way is in no look yet: nothing may be cleared away until it has arrived.
  turns
    .take(() => clearWidgetPictures(former))
    .catch((error: unknown) => console.warn('[widget pictures]:', error))

/** Stores a look, with a newly picked picture as its background. */
export async function saveLook(look: WidgetConfig, picked = ''): Promise<WidgetConfig> {
  const former = widgetPictureName(store.get(widgetConfigAtom).bg)
  const saved = await turns.take(async () => {
    const next: WidgetConfig = picked
      ? { ...look, bg: { selected: 'image', data: await keepWidgetPicture(picked) } }
      : look
    await store.set(widgetConfigAtom, next)
    return next
  })
  // Without a picture in the new look, the former one can still be chosen again.
  if (saved.bg?.selected === 'image') void clearPictures(former)
  return saved
}
