import { cssFamily } from './css-family'
import { files } from './files'
import type { FontActivator, FontRegistrar } from './fonts'

export const usesFontFiles = true

const SAMPLE = 'mmmmwwwlli 0123 Rag'

let pen: OffscreenCanvasRenderingContext2D | null = null

function widthIn(families: string): number {
  pen ??= new OffscreenCanvas(1, 1).getContext('2d')
  if (!pen) return 0
  pen.font = `72px ${families}`
  return pen.measureText(SAMPLE).width
}

/** Browsers do not tell which fonts there are, but a missing one is drawn as the next of the list. */
export const mayHaveFont = (family: string): boolean =>
  ['monospace', 'serif', 'sans-serif'].some(
    (other) => widthIn(`${cssFamily(family)}, ${other}`) !== widthIn(other),
  )

export const fontActivator: FontActivator = {
  isFontAvailable: async (family) => mayHaveFont(family),
  async activate(family) {
    if (!mayHaveFont(family)) throw new Error('the browser has no such font')
  },
}

/** The fonts in files that text is drawn with now, by their families. */
export const registeredFonts = new Map<string, () => Promise<Uint8Array<ArrayBuffer>>>()

export const fontRegistrar: FontRegistrar = {
  async registerFont(family, address) {
    if (registeredFonts.has(family)) return
    // The bytes themselves would be read on the page's own thread, which takes long for a Chinese font.
    const source = URL.createObjectURL(new Blob([await files.readBytes(address)]))
    try {
      // Refuses what is no font.
      document.fonts.add(await new FontFace(family, `url(${source})`).load())
      registeredFonts.set(family, () => files.readBytes(address))
    } finally {
      URL.revokeObjectURL(source)
    }
  },
}
