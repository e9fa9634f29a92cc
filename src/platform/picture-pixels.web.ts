import { newCanvas } from './canvas.web'
import { isOutside, relayed } from './picture-source.web'

/** A page may read the pixels of its own server's pictures only. */
export const localPicture = async (
  uri: string,
  headers: Record<string, string> | undefined,
  relay: string,
): Promise<string | null> => (isOutside(uri) ? relayed(uri, headers, relay) : uri)

export async function readLeftEdge(
  picture: string,
  edgeOf: (width: number, height: number) => number,
  width: number,
  height: number,
): Promise<ArrayLike<number> | null> {
  // Unlike a bitmap it takes drawings too, and comes from the browser's cache.
  const image = new Image()
  image.src = picture
  await image.decode()
  const { naturalWidth, naturalHeight } = image
  if (naturalWidth === 0 || naturalHeight === 0) return null
  const { context } = newCanvas(width, height, false)
  const edge = edgeOf(naturalWidth, naturalHeight)
  context.drawImage(image, 0, 0, edge, naturalHeight, 0, 0, width, height)
  return context.getImageData(0, 0, width, height).data
}
