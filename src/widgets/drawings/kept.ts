import type { Translate } from '@/i18n/i18n'
import { type KeptTexts, NO_PICTURE } from '@/platform/home-widget'
import type { WidgetConfig } from '@/state/statistics'
import type { WidgetScene } from '@/types/widget-scene'
import { getWidgetBackgroundLook, type WidgetBackgroundLook } from '@/views/statistics/widget-look'
import { paintOf } from './marks'

export interface Occasion {
  texts: KeptTexts
  width: number
  height: number
  now: Date
}

/** Everything that a widget shows follows from what was sent, its size and the time. */
export type Drawing = (occasion: Occasion, t: Translate) => WidgetScene

/** A text of the feeds; each of them is JSON. */
export function kept<T>(texts: KeptTexts, key: string, otherwise: T): T {
  const text = texts[key]
  return text ? (JSON.parse(text) as T) : otherwise
}

/** The ground that the user chose for all widgets, and how texts look on it. */
export function groundOf(
  texts: KeptTexts,
): Pick<WidgetScene, 'ground' | 'picture'> & { look: WidgetBackgroundLook } {
  const name = texts.backgroundImageFileName ?? NO_PICTURE
  const picture = name === NO_PICTURE ? '' : name
  const data = picture ? '' : kept<NonNullable<WidgetConfig['bg']>['data']>(texts, 'bg', '')
  const look = getWidgetBackgroundLook({ selected: 'custom', data }, picture)
  return {
    look,
    ground: look.widgetBgColors.map((color) => paintOf(color).color),
    ...(picture && { picture }),
  }
}
