const HEADER = 12
const RECORD = 16
/** TrueType in two spellings, and OpenType with PostScript outlines. */
const KINDS = ['\0\x01\0\0', 'true', 'OTTO']
const NEEDED = ['cmap', 'head', 'hhea', 'hmtx', 'maxp']
const OUTLINES = ['glyf', 'CFF ', 'CFF2']

/** Whether a file begins as a font does and holds every table that it names in full. */
export function isFontData(bytes: Uint8Array): boolean {
  const text = (at: number) => String.fromCharCode(...bytes.subarray(at, at + 4))
  if (bytes.length < HEADER || !KINDS.includes(text(0))) return false
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length)
  const end = HEADER + RECORD * view.getUint16(4)
  if (end > bytes.length) return false

  const tables = new Set<string>()
  for (let at = HEADER; at < end; at += RECORD) {
    const start = view.getUint32(at + 8)
    if (start < end || start + view.getUint32(at + 12) > bytes.length) return false
    tables.add(text(at))
  }
  return NEEDED.every((name) => tables.has(name)) && OUTLINES.some((name) => tables.has(name))
}
