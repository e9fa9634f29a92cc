import { type Covers, getImageUrl, getItemThumbImage } from '@/utils/images'
import { SMALL_WIDTH } from './CardCover'

/** The address under which a work's cover is sharp in a box of that width, in points. */
export const coverOf = (work: Covers, width: number): string =>
  width > SMALL_WIDTH ? getImageUrl(work) : getItemThumbImage(work)
