import type { WidgetScene } from '@/types/widget-scene'

/** As `app.json` names them. */
export type HomeWidget = 'NomraYear' | 'NomraMonth' | 'NomraCalendar'

export interface WidgetOccasion {
  widget: HomeWidget
  width: number
  height: number
  now: Date
}

export type DrawWidget = (occasion: WidgetOccasion) => Promise<WidgetScene>

export interface HomeScreen {
  /** Where the widgets find their pictures, with "/" at its end; null without such a folder. */
  folder: string | null
  /** Draws the widgets anew. */
  show(draw: DrawWidget): Promise<void>
  /** Lets the system have widgets drawn while the app sleeps. */
  drawWith?(draw: DrawWidget): void
}

/** Browsers and tests have none. */
export const homeScreen: HomeScreen | null = null
