import { scale } from '@/theme/scale'
import { type Covers, getItemThumbImage } from '@/utils/images'

/** In layout units. */
const WIDTH = 48
const HEIGHT = 68.8

/** The calendar's covers follow the width of its seven days. */
export const coverSize = { width: scale(WIDTH), height: scale(HEIGHT) }

/** A work, or a note with the work that it is about. */
export interface CoveredWork extends Covers {
  id: string
  did?: string
  itemInfo?: Covers
}

export const coverSource = (work: CoveredWork) => ({
  uri: getItemThumbImage(work.itemInfo ?? work),
  id: work.did || work.id,
})

/** A type's colour as the ground of a title; other notations stay as they are. */
export const withAlpha = (color = ''): string =>
  /^rgb\(/.test(color) ? color.replace('rgb(', 'rgba(').replace(')', ', 0.4)') : color
