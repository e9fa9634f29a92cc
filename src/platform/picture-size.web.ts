import { newCanvas } from './canvas.web'
import { files } from './files'

const JPEG_QUALITY = 0.8

export async function reduce(path: string, width: number, wanted?: number): Promise<string> {
  const source = await createImageBitmap(new Blob([await files.readBytes(path)]))
  const height = wanted ?? Math.max(1, Math.round((source.height * width) / source.width))
  const { canvas, context } = newCanvas(width, height, true)
  context.drawImage(source, 0, 0, width, height)
  source.close()
  const picture = await canvas.convertToBlob({ type: 'image/jpeg', quality: JPEG_QUALITY })
  const reduced = `${files.cache}reduced-${Math.random().toString(36).slice(2)}.jpg`
  await files.write(reduced, new Uint8Array(await picture.arrayBuffer()))
  return reduced
}
