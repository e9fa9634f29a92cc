/** A font's table: where it begins in the file, and how long it is. */
interface Table {
  tag: number
  sum: number
  start: number
  length: number
}

const OUTLINES_TRUETYPE = 0x00010000
const OUTLINES_CFF = 0x4f54544f
const WOFF = 0x774f4646

const tagOf = (name: string): number =>
  [...name].reduce((tag, sign) => tag * 256 + sign.charCodeAt(0), 0)

/** Android and Linux align all ideographs by how these lie on the line. */
const MEASURES =
  '田囗他们你來們到和地对對就席我时時會来為能舰說说这這齊军同已愿既星是景民照现現理用置要軍那配里開雷露面顾个为人以個大有主些因它想意生當看着者自著裡过还进進過道還'

/** Ideographs and Korean syllables: most of a font, and nothing that others are put together from. */
const isOneOfMany = (code: number): boolean =>
  (code >= 0x3400 && code <= 0x9fff) ||
  (code >= 0xac00 && code <= 0xd7a3) ||
  (code >= 0x20000 && code <= 0x3ffff)

/** Tells the glyph of each character that the table "cmap" knows. */
function eachCharacter(
  font: DataView,
  start: number,
  tell: (code: number, glyph: number) => void,
): void {
  for (let record = 0; record < font.getUint16(start + 2); record++) {
    const at = start + font.getUint32(start + 8 + record * 8)
    const format = font.getUint16(at)
    if (format === 12) {
      for (let group = 0; group < font.getUint32(at + 12); group++) {
        const [first, last, glyph] = [0, 4, 8].map((byte) =>
          font.getUint32(at + 16 + group * 12 + byte),
        ) as [number, number, number]
        for (let code = first; code <= last; code++) tell(code, glyph + code - first)
      }
    } else if (format === 4) {
      const half = font.getUint16(at + 6)
      for (let segment = at + 14; segment < at + 14 + half; segment += 2) {
        const last = font.getUint16(segment)
        const first = font.getUint16(segment + half + 2)
        const delta = font.getUint16(segment + half * 2 + 2)
        const range = segment + half * 3 + 2
        const offset = font.getUint16(range)
        for (let code = first; code <= last && code < 0xffff; code++) {
          const glyph = offset ? font.getUint16(range + offset + (code - first) * 2) : code
          if (glyph || !offset) tell(code, (glyph + delta) & 0xffff)
        }
      }
    }
  }
}

function coveredGlyphs(font: DataView, at: number): number[] {
  const glyphs: number[] = []
  const isList = font.getUint16(at) === 1
  for (let i = 0; i < font.getUint16(at + 2); i++) {
    const first = font.getUint16(at + 4 + i * (isList ? 2 : 6))
    const last = isList ? first : font.getUint16(at + 6 + i * 6)
    for (let glyph = first; glyph <= last; glyph++) glyphs.push(glyph)
  }
  return glyphs
}

/** The glyphs that the table "GSUB" puts in the place of others, as in the script of a region. */
function replacements(font: DataView, start: number): [from: number, to: number][] {
  const pairs: [number, number][] = []
  const lookups = start + font.getUint16(start + 8)
  for (let i = 0; i < font.getUint16(lookups); i++) {
    const lookup = lookups + font.getUint16(lookups + 2 + i * 2)
    for (let j = 0; j < font.getUint16(lookup + 4); j++) {
      let type = font.getUint16(lookup)
      let at = lookup + font.getUint16(lookup + 6 + j * 2)
      if (type === 7) {
        type = font.getUint16(at + 2)
        at += font.getUint32(at + 4)
      }
      if (type !== 1) continue
      const isShift = font.getUint16(at) === 1
      const change = font.getUint16(at + 4)
      for (const [k, glyph] of coveredGlyphs(font, at + font.getUint16(at + 2)).entries()) {
        pairs.push([glyph, isShift ? (glyph + change) & 0xffff : font.getUint16(at + 6 + k * 2)])
      }
    }
  }
  return pairs
}

type Place = [start: number, end: number]

function trueTypeOutlines(font: DataView, glyf: Table, loca: Table, isLong: boolean) {
  const place = (glyph: number): Place => {
    const offset = (index: number) =>
      isLong ? font.getUint32(loca.start + index * 4) : font.getUint16(loca.start + index * 2) * 2
    return [glyf.start + offset(glyph), glyf.start + offset(glyph + 1)]
  }
  /** The glyphs of which another is put together. */
  const parts = (glyph: number): number[] => {
    const [start, end] = place(glyph)
    if (end <= start || font.getInt16(start) >= 0) return []
    const found: number[] = []
    let flags = 0x20
    for (let at = start + 10; flags & 0x20; ) {
      flags = font.getUint16(at)
      found.push(font.getUint16(at + 2))
      at += (flags & 1 ? 8 : 6) + (flags & 8 ? 2 : flags & 0x40 ? 4 : flags & 0x80 ? 8 : 0)
    }
    return found
  }
  return { count: loca.length / (isLong ? 4 : 2) - 1, place, parts }
}

/** The lists of the table "CFF ": where each entry lies, and where the list ends. */
function cffList(font: DataView, at: number) {
  const count = font.getUint16(at)
  const size = font.getUint8(at + 2)
  const base = at + 2 + (count + 1) * size
  const offset = (index: number): number => {
    let value = 0
    for (let i = 0; i < size; i++) value = value * 256 + font.getUint8(at + 3 + index * size + i)
    return base + value
  }
  const place = (index: number): Place => [offset(index), offset(index + 1)]
  return { count, place, end: count ? offset(count) : at + 2 }
}

const CHAR_STRINGS = 17

function cffOutlines(font: DataView, { start }: Table) {
  const names = cffList(font, start + font.getUint8(start + 2))
  const [from, end] = cffList(font, names.end).place(0)
  let last = 0
  for (let at = from; at < end; ) {
    const byte = font.getUint8(at++)
    if (byte === CHAR_STRINGS) return { ...cffList(font, start + last), parts: () => [] }
    if (byte === 12) at++
    else if (byte === 28) {
      last = font.getUint16(at)
      at += 2
    } else if (byte === 29) {
      last = font.getUint32(at)
      at += 4
    } else if (byte === 30) while ((font.getUint8(at++) & 15) !== 15);
    else if (byte >= 247) last = (byte - 247) * 256 + font.getUint8(at++) + 108
  }
  throw new Error('the font has no outlines')
}

async function pack(data: Uint8Array<ArrayBuffer>): Promise<Uint8Array<ArrayBuffer>> {
  const packed = new Blob([data]).stream().pipeThrough(new CompressionStream('deflate'))
  const bytes = new Uint8Array(await new Response(packed).arrayBuffer())
  return bytes.length < data.length ? bytes : data
}

const padded = (length: number): number => Math.ceil(length / 4) * 4

/** The same font in the form for the web, which packs its tables. */
async function toWoff(bytes: Uint8Array<ArrayBuffer>, flavor: number, tables: Table[]) {
  const contents = await Promise.all(
    tables.map(({ start, length }) => pack(bytes.subarray(start, start + length))),
  )
  const header = new DataView(new ArrayBuffer(44 + tables.length * 20))
  let end = header.byteLength
  for (const [i, { tag, sum, length }] of tables.entries()) {
    const size = contents[i]?.length ?? 0
    for (const [j, value] of [tag, end, size, length, sum].entries()) {
      header.setUint32(44 + i * 20 + j * 4, value)
    }
    end += padded(size)
  }
  header.setUint32(0, WOFF)
  header.setUint32(4, flavor)
  header.setUint32(8, end)
  header.setUint16(12, tables.length)
  const unpacked = tables.reduce((sum, { length }) => sum + padded(length), 12 + tables.length * 16)
  header.setUint32(16, unpacked)
  const gaps = contents.map(({ length }) => new Uint8Array(padded(length) - length))
  return new Blob([header, ...contents.flatMap((content, i) => [content, gaps[i] ?? ''])])
}

/**
 * A font that draws the text like the whole one and is a small part of its size: it has lost the
 * outlines of those ideographs that the text lacks.
 */
export async function fontFor(text: string, whole: Uint8Array<ArrayBuffer>): Promise<Blob> {
  const bytes = whole.slice()
  const font = new DataView(bytes.buffer)
  const flavor = font.getUint32(0)
  if (flavor !== OUTLINES_TRUETYPE && flavor !== OUTLINES_CFF) return new Blob([bytes])
  const tables = Array.from({ length: font.getUint16(4) }, (_, i): Table => {
    const [tag, sum, start, length] = [0, 4, 8, 12].map((byte) =>
      font.getUint32(12 + i * 16 + byte),
    ) as [number, number, number, number]
    return { tag, sum, start, length }
  })
  const table = (name: string): Table | undefined => tables.find(({ tag }) => tag === tagOf(name))
  const [cmap, gsub, glyf, loca, head, cff] = ['cmap', 'GSUB', 'glyf', 'loca', 'head', 'CFF '].map(
    table,
  )
  const outlines =
    glyf && loca && head
      ? trueTypeOutlines(font, glyf, loca, font.getInt16(head.start + 50) === 1)
      : cff && cffOutlines(font, cff)
  if (!cmap || !outlines) return new Blob([bytes])

  const used = new Set([...text, ...MEASURES].map((sign) => sign.codePointAt(0)))
  const needed = new Set<number>()
  const spare = new Set<number>()
  eachCharacter(font, cmap.start, (code, glyph) => {
    if (isOneOfMany(code) && !used.has(code)) spare.add(glyph)
    else needed.add(glyph)
  })
  for (const glyph of needed) spare.delete(glyph)
  const pairs = gsub ? replacements(font, gsub.start) : []
  // Forms for other regions go with the character.
  for (const [from, to] of pairs) if (spare.has(from) && !needed.has(to)) spare.add(to)
  // What is kept may need others, and these others again.
  for (let before = -1; before !== spare.size; ) {
    before = spare.size
    for (const [from, to] of pairs) if (!spare.has(from)) spare.delete(to)
    for (let glyph = 0; glyph < outlines.count; glyph++) {
      if (!spare.has(glyph)) for (const part of outlines.parts(glyph)) spare.delete(part)
    }
  }
  for (const glyph of spare) {
    if (glyph >= outlines.count) continue
    const [start, end] = outlines.place(glyph)
    bytes.fill(0, start, end)
    // The sign that ends an outline.
    if (cff && end > start) bytes[start] = 14
  }
  return toWoff(bytes, flavor, tables)
}
