/** What a home-screen widget shows. All lengths are points, counted from the upper left corner. */
export interface WidgetScene {
  width: number
  height: number
  /** Spoken in place of the picture. */
  words: string
  /** The colours behind everything, from top to bottom. */
  ground: string[]
  /** A file in the widgets' folder that covers the ground. */
  picture?: string
  /** The link that a tap follows; without one it opens the app where it was. */
  opens?: string
  /** Later ones lie over earlier ones. */
  marks: WidgetMark[]
}

export type WidgetMark = WidgetBoxes | WidgetWords | WidgetPicture

/** Colours are "#rrggbb": nothing else is read alike by all who draw them. */
export interface WidgetPaint {
  color: string
  /** 1 by default. */
  opacity?: number
}

/** Boxes that look alike. */
export interface WidgetBoxes {
  kind: 'boxes'
  width: number
  height: number
  radius: number
  /** Several make a gradient from the upper left to the lower right corner. */
  paints: WidgetPaint[]
  /** Draws only an outline of this width, within the box. */
  line?: number
  at: [x: number, y: number][]
}

/** A line of text in the middle of its height. */
export interface WidgetWords {
  kind: 'words'
  x: number
  y: number
  width: number
  height: number
  size: number
  align: 'start' | 'center' | 'end'
  parts: (WidgetPaint & { text: string; bold?: boolean })[]
}

/** A picture that fills its box. */
interface WidgetPicture {
  kind: 'picture'
  x: number
  y: number
  width: number
  height: number
  radius: number
  /** Within the widgets' folder. */
  file: string
}
