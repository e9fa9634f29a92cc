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

export function cropPixels(picture: { width: number; height: number }, crop: CropArea) {
  return {
    originX: Math.round(crop.x * picture.width),
    originY: Math.round(crop.y * picture.height),
    width: Math.max(1, Math.floor(crop.width * picture.width)),
    height: Math.max(1, Math.floor(crop.height * picture.height)),
  }
}
