import { bytesOfBase64 } from '../src/utils/picture-data'

let bytes = new Uint8Array(0)

/** Takes a font that only the app has, part by part; the page may not fetch it. */
export function addFont(family: string, size: number, at: number, part: string): void {
  if (at === 0) bytes = new Uint8Array(size)
  const piece = bytesOfBase64(part)
  bytes.set(piece, at)
  if (at + piece.length < size) return
  const face = new FontFace(family, bytes.buffer)
  bytes = new Uint8Array(0)
  document.fonts.add(face)
  face.load().catch((error: unknown) => console.error('[font]:', error))
}
