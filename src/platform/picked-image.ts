/** A picture as it lies in the user's library. */
export interface Photo {
  path: string
  filename: string
}

/** A picture that is ready to be shown or uploaded. */
export interface PickedImage {
  path: string
  filename: string
  /** Bytes. */
  size: number
  /** Pixels, as the picture is seen. */
  width: number
  height: number
  /** Base64, when it was asked for. */
  data?: string
}

/** A part of a picture, in shares of its width and height. */
export interface CropArea {
  x: number
  y: number
  width: number
  height: number
}

export interface PhotoEncoding {
  /** 0 to 1 */
  quality: number
  crop?: CropArea
  withData?: boolean
}

/** Drawings and animations would lose what a JPEG does not know: clear ground, movement. */
export const isLossless = ({ filename }: Photo): boolean => /\.(png|gif)$/i.test(filename)

export const renamed = ({ filename }: Photo, extension: string): string =>
  `${filename.replace(/\.[^.]*$/, '') || 'picture'}.${extension}`

/** Where a part begins and how long it is, in whole pixels that all lie on the picture. */
function pixels(start: number, share: number, whole: number): [origin: number, length: number] {
  const origin = Math.min(Math.round(start * whole), whole - 1)
  return [origin, Math.max(1, Math.min(Math.round(share * whole), whole - origin))]
}

export function cropPixels(picture: { width: number; height: number }, crop: CropArea) {
  const [originX, width] = pixels(crop.x, crop.width, picture.width)
  const [originY, height] = pixels(crop.y, crop.height, picture.height)
  return { originX, originY, width, height }
}
