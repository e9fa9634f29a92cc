import { decodeGbk } from './gbk'

let escapes: Map<string, string> | undefined

/** No platform writes GBK, so the way back is looked up among all that it can read. */
function readEscapes(): Map<string, string> {
  const found = new Map([['€', '%80']])
  const inQuery = (byte: number) => `%${byte.toString(16).toUpperCase()}`
  for (let first = 0x81; first <= 0xfe; first++) {
    for (let second = 0x40; second <= 0xfe; second++) {
      const character = decodeGbk(Uint8Array.of(first, second))
      // The first of two spellings is the usual one.
      if ([...character].length !== 1 || character === '\ufffd' || found.has(character)) continue
      found.set(character, inQuery(first) + inQuery(second))
    }
  }
  return found
}

/** A query value for sites that read GBK. What that set lacks goes as browsers send it: `&#128512;`. */
export function encodeGbkQuery(text: string): string {
  escapes ??= readEscapes()
  const known = escapes
  return Array.from(text, (character) => {
    const code = character.codePointAt(0) ?? 0
    if (code < 0x80) return encodeURIComponent(character)
    return known.get(character) ?? encodeURIComponent(`&#${code};`)
  }).join('')
}
