// Phones decode UTF-8 only. Made by scripts/gbk.ts.
import characters from './gbk-characters.json'

/** How many second bytes there are: 0x40 to 0xfe without 0x7f. */
const ROW = 190

/** The character of a pair of bytes; undefined for a second byte that there is not. */
function characterOf(first: number, second: number): string | undefined {
  if (second < 0x40 || second === 0x7f || second > 0xfe) return undefined
  return characters[(first - 0x81) * ROW + second - (second < 0x7f ? 0x40 : 0x41)]
}

/** The text of bytes in the Chinese character set GBK. */
export function decodeGbk(bytes: Uint8Array): string {
  let text = ''
  for (let i = 0; i < bytes.length; i++) {
    const first = bytes[i]
    if (first < 0x80) {
      text += String.fromCharCode(first)
    } else if (first === 0x80) {
      text += '€'
    } else {
      const character = first < 0xff ? characterOf(first, bytes[i + 1] ?? 0) : undefined
      text += character ?? '\ufffd'
      // A damaged pair must not swallow the sign that follows it.
      if (character) i++
    }
  }
  return text
}
