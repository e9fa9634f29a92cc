import { unzlibSync } from 'fflate'

const SIGNATURE_LENGTH = 8
/** Before a chunk's data: its length and its name; after it a checksum. */
const CHUNK_HEAD = 8
const CHECKSUM = 4

/** Samples of a pixel by the colour type: grey, colour, grey with alpha, colour with alpha. */
const SAMPLES: Record<number, number> = { 0: 1, 2: 3, 4: 2, 6: 4 }

/** The neighbour that is nearest to left + above - corner. */
function paeth(left: number, above: number, corner: number): number {
  const aim = left + above - corner
  const [a, b, c] = [Math.abs(aim - left), Math.abs(aim - above), Math.abs(aim - corner)]
  if (a <= b && a <= c) return left
  return b <= c ? above : corner
}

/** The pixels of a PNG as the phones write it, as RGBA bytes; null for kinds that they do not. */
export function readPng(file: Uint8Array): Uint8Array | null {
  const view = new DataView(file.buffer, file.byteOffset, file.byteLength)
  const header = SIGNATURE_LENGTH + CHUNK_HEAD
  const width = view.getUint32(header)
  const height = view.getUint32(header + 4)
  const [depth = 0, colorType = 0, , , interlaced] = file.subarray(header + 8)
  const samples = SAMPLES[colorType]
  if (!samples || depth < 8 || interlaced) return null

  const parts: Uint8Array[] = []
  for (let at = SIGNATURE_LENGTH; at + CHUNK_HEAD <= file.length; ) {
    const length = view.getUint32(at)
    const name = String.fromCharCode(...file.subarray(at + 4, at + CHUNK_HEAD))
    if (name === 'IDAT') parts.push(file.subarray(at + CHUNK_HEAD, at + CHUNK_HEAD + length))
    at += CHUNK_HEAD + length + CHECKSUM
  }
  const packed = new Uint8Array(parts.reduce((sum, part) => sum + part.length, 0))
  let end = 0
  for (const part of parts) {
    packed.set(part, end)
    end += part.length
  }

  const sampleBytes = depth / 8
  const step = samples * sampleBytes
  const lineBytes = width * step
  const data = unzlibSync(packed)
  const pixels = new Uint8Array(width * height * 4)
  let before = new Uint8Array(lineBytes)
  for (let y = 0; y < height; y += 1) {
    const start = y * (lineBytes + 1)
    const filter = data[start]
    const line = data.slice(start + 1, start + 1 + lineBytes)
    for (let i = 0; i < lineBytes; i += 1) {
      const left = line[i - step] ?? 0
      const above = before[i] ?? 0
      const corner = before[i - step] ?? 0
      const guess = [0, left, above, (left + above) >> 1, paeth(left, above, corner)]
      line[i] = (line[i] ?? 0) + (guess[filter ?? 0] ?? 0)
    }
    for (let x = 0; x < width; x += 1) {
      // Of a wide sample the first byte is the greater.
      const sample = (n: number) => line[x * step + n * sampleBytes] ?? 0
      const color =
        samples < 3 ? [sample(0), sample(0), sample(0)] : [sample(0), sample(1), sample(2)]
      const alpha = samples % 2 === 0 ? sample(samples - 1) : 255
      pixels.set([...color, alpha], (y * width + x) * 4)
    }
    before = line
  }
  return pixels
}
