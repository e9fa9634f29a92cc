import { files } from './files'

const JPEG_QUALITY = 0.8

export async function reduce(path: string, width: number, height: number): Promise<string> {
  const source = await createImageBitmap(new Blob([await files.readBytes(path)]))
  const canvas = new OffscreenCanvas(width, height)
  const context = canvas.getContext('2d')
  if (!context) throw new Error('the browser does not draw')
  // JPEG knows no transparency, which would turn black.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, width, height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(source, 0, 0, width, height)
  source.close()
  const picture = await canvas.convertToBlob({ type: 'image/jpeg', quality: JPEG_QUALITY })
  const reduced = `${files.cache}reduced-${Math.random().toString(36).slice(2)}.jpg`
  await files.write(reduced, new Uint8Array(await picture.arrayBuffer()))
  return reduced
}
