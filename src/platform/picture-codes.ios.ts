import { Camera } from 'expo-camera'
import { ImageManipulator, type ImageRef, SaveFormat } from 'expo-image-manipulator'
import type { CodeKind, SeenCode } from './seen-code'

/** The longer side of what is read; the reader of bar codes looks at a picture a dozen times. */
const LONGEST = 2400

/** As the reader of bar codes names them. It knows more, and sees some of those in mere patterns. */
const KINDS: Record<string, CodeKind> = {
  QRCode: 'qr',
  Ean13: 'ean13',
  Ean8: 'ean8',
  UPCA: 'upc_a',
  UPCE: 'upc_e',
}

const isSquare = ({ format }: SeenCode): boolean => format === 'qr'

/** The one code that the reader of bar codes sees first; it prefers QR codes. */
async function findOne(path: string): Promise<SeenCode | undefined> {
  const { default: reader } = await import('rn-qr-generator')
  const { values, type } = await reader.detect({ uri: path })
  const format = KINDS[type]
  return values[0] && format ? { text: values[0], format } : undefined
}

/** Upright, so that both readers see the same picture, and no larger than they need. */
async function load(path: string): Promise<ImageRef> {
  const picture = await ImageManipulator.manipulate(path).renderAsync()
  const shrink = LONGEST / Math.max(picture.width, picture.height)
  if (shrink >= 1) return picture
  const width = Math.round(picture.width * shrink)
  return ImageManipulator.manipulate(picture).resize({ width }).renderAsync()
}

interface Area {
  originX: number
  originY: number
  width: number
  height: number
}

/** The four parts of a picture that lie beside an area in it. */
function partsBeside(area: Area, { width, height }: { width: number; height: number }): Area[] {
  const right = Math.ceil(area.originX + area.width)
  const bottom = Math.ceil(area.originY + area.height)
  const parts: Area[] = [
    { originX: 0, originY: 0, width: Math.floor(area.originX), height },
    { originX: right, originY: 0, width: width - right, height },
    { originX: 0, originY: 0, width, height: Math.floor(area.originY) },
    { originX: 0, originY: bottom, width, height: height - bottom },
  ]
  return parts.filter((part) => part.width > 0 && part.height > 0)
}

/** The system finds all QR codes in a picture, but no others. */
export async function findCodes(path: string, kinds: readonly CodeKind[]): Promise<SeenCode[]> {
  const picture = await load(path)
  const save = (image: typeof picture) => image.saveAsync({ format: SaveFormat.JPEG, compress: 1 })
  const { uri } = await save(picture)
  const squares = await Camera.scanFromURLAsync(uri, ['qr'])
  const codes = squares
    // Some hold bytes that are no text.
    .filter(({ data }) => data)
    .map(({ data, type }) => ({ text: data, format: type }))
  if (kinds.every((kind) => kind === 'qr')) return codes

  const first = await findOne(uri)
  if (!first) return codes
  if (!isSquare(first)) return [first, ...codes]
  // A QR code beside a bar code hides it.
  for (const { bounds } of squares) {
    const { origin, size } = bounds
    // The system counts from the bottom.
    const originY = picture.height - origin.y - size.height
    for (const part of partsBeside({ originX: origin.x, originY, ...size }, picture)) {
      const cut = await ImageManipulator.manipulate(uri).crop(part).renderAsync()
      const code = await findOne((await save(cut)).uri)
      if (code && !isSquare(code)) return [code, ...codes]
    }
  }
  return codes.length > 0 ? codes : [first]
}
