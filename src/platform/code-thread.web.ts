import jsQR from 'jsqr'
import { newCanvas } from './canvas.web'

/** A thread of its own: reading a picture takes longer than the page has between two frames. */

/** The text of the code in a picture, whose longer side is brought to this length first. */
function read(picture: ImageBitmap, length: number): string | null {
  const shrink = Math.min(1, length / Math.max(picture.width, picture.height))
  const width = Math.max(1, Math.round(picture.width * shrink))
  const height = Math.max(1, Math.round(picture.height * shrink))
  const { context } = newCanvas(width, height, true)
  context.drawImage(picture, 0, 0, width, height)
  return jsQR(context.getImageData(0, 0, width, height).data, width, height)?.data ?? null
}

export interface Reading {
  picture: ImageBitmap
  /** Tried in turn: sharp pictures of small codes need many pixels, blurred ones few. */
  lengths: readonly number[]
}

self.addEventListener('message', ({ data }: MessageEvent<Reading>) => {
  let text: string | null = null
  for (const length of data.lengths) text ||= read(data.picture, length)
  data.picture.close()
  self.postMessage(text)
})
