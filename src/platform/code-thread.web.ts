import { prepareZXingModule, type ReadInputBarcodeFormat, readBarcodes } from 'zxing-wasm/reader'
import engine from 'zxing-wasm/reader/zxing_reader.wasm'
import { newCanvas } from './canvas.web'
import type { CodeKind, SeenCode } from './seen-code'

/** A thread of its own: reading a picture takes longer than the page has between two frames. */

// Otherwise it would come from a foreign host.
prepareZXingModule({ overrides: { locateFile: () => engine } })

const FORMATS: Record<CodeKind, ReadInputBarcodeFormat> = {
  qr: 'QRCode',
  ean13: 'EAN13',
  ean8: 'EAN8',
  upc_a: 'UPCA',
  upc_e: 'UPCE',
}

/** The longer side of what is read; more pixels take seconds and show no more codes. */
const LONGEST = 2400

export interface Reading {
  picture: ImageBitmap
  kinds: readonly CodeKind[]
}

/** Null when the picture could not be read at all. */
export type Found = SeenCode[] | null

async function read({ picture, kinds }: Reading): Promise<SeenCode[]> {
  const shrink = Math.min(1, LONGEST / Math.max(picture.width, picture.height))
  const width = Math.max(1, Math.round(picture.width * shrink))
  const height = Math.max(1, Math.round(picture.height * shrink))
  const { context } = newCanvas(width, height, true)
  context.drawImage(picture, 0, 0, width, height)
  picture.close()
  const codes = await readBarcodes(context.getImageData(0, 0, width, height), {
    formats: kinds.map((kind) => FORMATS[kind]),
    textMode: 'Plain',
  })
  return codes.filter(({ text }) => text).map(({ text, format }) => ({ text, format }))
}

self.addEventListener('message', async ({ data }: MessageEvent<Reading>) => {
  const found: Found = await read(data).catch(() => null)
  self.postMessage(found)
})
