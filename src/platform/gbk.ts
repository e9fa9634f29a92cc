// Phones decode UTF-8 only. Made by scripts/gbk.ts.
import characters from './gbk-characters.json'

/** How many second bytes there are: 0x40 to 0xfe without 0x7f. */
const ROW = 190

/** The text of bytes in the Chinese character set GBK. */
export function decodeGbk(bytes: Uint8Array): string {
  let text = ''
  for (let i = 0; i < bytes.length; i++) {
    const first = bytes[i]
    if (first < 0x80) {
      text += String.fromCharCode(first)
      continue
    }
    const second = bytes[i + 1] ?? 0
    const column = second - (second > 0x7f ? 0x41 : 0x40)
    const known = first > 0x80 && first < 0xff && column >= 0 && second !== 0x7f && second !== 0xff
    text += known ? characters[(first - 0x81) * ROW + column] : '\ufffd'
    // A damaged pair must not swallow the sign that follows it.
    if (known || second > 0x7f) i++
  }
  return text
}
