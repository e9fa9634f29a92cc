export interface CaptureOptions {
  /** Of the JPEG, 0 to 1. */
  quality: number
  /** The picture gets smaller until it has no more pixels. */
  mostPixels?: number
}

/** Of pictures that the browser makes; phones have their screen's. */
export const PIXELS_PER_POINT = 3

/** A JPEG ends at 65,535. */
const LONGEST_SIDE = 65_500

/** As many pixels to a point as a picture of the view can have, up to `sharpest`. */
export function captureScale(
  { width, height }: { width: number; height: number },
  sharpest: number,
  mostPixels: number,
): number {
  if (!(width > 0 && height > 0)) throw new Error('there is nothing to be captured')
  return Math.min(
    sharpest,
    LONGEST_SIDE / Math.max(width, height),
    Math.sqrt(mostPixels / (width * height)),
  )
}

export class TooLargeForPicture extends Error {
  override name = 'TooLargeForPicture'
}

/** A picture with less than a pixel to a point is no use to anybody. */
export function checkScale(scale: number): void {
  if (!(scale >= 1)) throw new TooLargeForPicture('a point would get less than a pixel')
}
