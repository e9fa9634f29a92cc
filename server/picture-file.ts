import { pictureKindOf } from '@/utils/picture-data'
import { Refusal } from './refusal.js'

/** What the reader needs for a pixel: a PNG can be transparent. */
const JPEG_PIXEL = 10
const PNG_PIXEL = 16
/** Phones take photos of up to 50 million pixels. */
const MOST_MEMORY = 52_000_000 * JPEG_PIXEL

/** Reads 0 behind the end, so that no file can fail it. */
function numberAt(bytes: Buffer, at: number, size: number, isLittle = false): number {
  let number = 0
  for (let i = 0; i < size; i++) {
    number = number * 256 + (bytes[isLittle ? at + size - 1 - i : at + i] ?? 0)
  }
  return number
}

interface PictureFile {
  pixelBytes: number
  width: number
  height: number
  /** How the camera was held, from 1 to 8. */
  orientation: number
}

function orientationIn(exif: Buffer): number {
  const isLittle = exif.toString('latin1', 0, 2) === 'II'
  const read = (at: number, size: number) => numberAt(exif, at, size, isLittle)
  const start = read(4, 4)
  // The number of entries may be a lie, told again and again by one file.
  const end = Math.min(start + 2 + 12 * read(start, 2), exif.length)
  for (let at = start + 2; at < end; at += 12) {
    if (read(at, 2) === 0x112) return read(at + 8, 2)
  }
  return 1
}

const START_OF_FRAME = /^[\xc0-\xc3\xc5-\xc7\xc9-\xcb\xcd-\xcf]$/
/** Behind a marker without a length the reader would go on elsewhere, and find other sizes. */
const WITH_LENGTH = /^[\xc0-\xcf\xdb-\xfe]$/

function jpeg(bytes: Buffer): PictureFile | null {
  let orientation = 1
  for (let at = 2; bytes[at] === 0xff; ) {
    const marker = bytes[at + 1]
    // Fill bytes may stand before a marker.
    if (marker === 0xff) {
      at++
      continue
    }
    const sign = String.fromCharCode(marker)
    if (!WITH_LENGTH.test(sign)) return null
    if (START_OF_FRAME.test(sign)) {
      const [height = 0, width = 0] = [5, 7].map((place) => numberAt(bytes, at + place, 2))
      return { pixelBytes: JPEG_PIXEL, width, height, orientation }
    }
    const end = at + 2 + numberAt(bytes, at + 2, 2)
    if (marker === 0xe1 && bytes.toString('latin1', at + 4, at + 10) === 'Exif\0\0') {
      orientation = orientationIn(bytes.subarray(at + 10, end))
    }
    at = end
  }
  return null
}

function readFile(bytes: Buffer): PictureFile | null {
  const kind = pictureKindOf(bytes)
  if (kind === 'jpg') return jpeg(bytes)
  if (kind !== 'png') return null
  const [width = 0, height = 0] = [16, 20].map((place) => numberAt(bytes, place, 4))
  return { pixelBytes: PNG_PIXEL, width, height, orientation: 1 }
}

/** The one form in which the reader looks for the orientation, and only at the beginning. */
const exifWith = (orientation: number): Buffer =>
  Buffer.concat([
    Buffer.from(
      '\xff\xe1\x00\x22Exif\0\0MM\x00\x2a\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01',
      'latin1',
    ),
    Buffer.from([0, orientation, 0, 0, 0, 0, 0, 0]),
  ])

export interface Photo {
  /** As the reader understands them. */
  bytes: Buffer
  /** What reading it will take, in bytes. */
  memory: number
  /** In pixels. */
  shorterSide: number
}

/** Refuses what is no photo, or would fill the memory. */
export function readablePicture(bytes: Buffer): Photo {
  const file = readFile(bytes)
  if (!file) throw new Refusal(400, 'only JPEG and PNG pictures can be read')
  const { width, height, orientation, pixelBytes } = file
  const memory = width * height * pixelBytes
  if (memory === 0 || memory > MOST_MEMORY) {
    throw new Refusal(400, `a picture of ${width} x ${height} pixels cannot be read`)
  }
  const shorterSide = Math.min(width, height)
  if (orientation < 2 || orientation > 8) return { bytes, memory, shorterSide }
  const turned = [bytes.subarray(0, 2), exifWith(orientation), bytes.subarray(2)]
  return { bytes: Buffer.concat(turned), memory, shorterSide }
}
