/** A text or a number as text; anything else is empty. */
export const textOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : ''

const DIGITS = '零一二三四五六七八九'
const UNITS = ['', '十', '百', '千']

/** Chinese numerals up to 9999, plain digits above; empty for anything but a positive whole number. */
export function exNumToChineseSimple(n: number): string {
  if (!Number.isInteger(n) || n < 1) return ''
  if (n >= 10000) return String(n)
  const digits = [...String(n)].map(Number)
  return digits
    .map((digit, i) => DIGITS[digit] + (digit ? UNITS[digits.length - 1 - i] : ''))
    .join('')
    .replace(/零+/g, '零')
    .replace(/零$/, '')
    .replace(/^一十/, '十')
}

/** The names in a text. What may stand between them differs from source to source. */
export const splitNames = (text = '', signs = /[/、,，]/): string[] =>
  text
    .split(signs)
    .map((name) => name.trim())
    .filter(Boolean)

/** The first n names. Older records hold one text in place of a list; it comes back as it is. */
export function formatAuthor(authors: string[] | string = [], n = 2): string {
  if (!Array.isArray(authors)) return authors
  const names = authors.slice(0, n).filter(Boolean).join(' / ')
  return (authors.length > n ? `${names} 等` : names).trim()
}

const KB = 1024
const MB = KB * 1024
const GB = MB * 1024

export function getFileSize(bytes: number): string {
  if (bytes > GB) return `${(bytes / GB).toFixed(2)} GB`
  if (bytes > MB) return `${(bytes / MB).toFixed(2)} MB`
  return `${(bytes / KB).toFixed(2)} KB`
}

/** Whether the text is a mobile number of mainland China. */
export const isPoneAvailable = (text: string): boolean => /^1[0-9]{10}$/.test(text)

const MOST_EXCERPT = 1000

/** As much of a text as a few lines can hold: laying out all of a long note can stop the screen. */
export const excerpt = (text: string): string => text.trim().slice(0, MOST_EXCERPT)

/** Chinese, Japanese and their signs stand without spaces between words. */
const UNSPACED = /[\u2e80-\ua4cf\uf900-\ufaff\ufe30-\uffef]|^$|\s/

/** The lines of a text as one; those that would run into one word are parted by a space. */
export const joinLines = (text: string): string =>
  text.trim().replace(/[\r\n]+/g, (gap, at: number, whole: string) => {
    const sides = [whole.charAt(at - 1), whole.charAt(at + gap.length)]
    return sides.some((side) => UNSPACED.test(side)) ? '' : ' '
  })

const SHORT_LINES = 4
/** A Latin letter takes about half of the room of a Chinese character. */
const NARROW = 0.52

/** Whether a text has more than a few lines, or needs more room than so many Chinese characters. */
export function isLongText(text: string, most: number): boolean {
  if (text.split(/\r\n|\r|\n/).length > SHORT_LINES) return true
  let room = 0
  for (const sign of text) {
    room += sign.charCodeAt(0) > 127 ? 1 : NARROW
    if (room > most) return true
  }
  return false
}

/** What stands after the last slash. */
export const lastPart = (path = ''): string => path.split('/').at(-1) ?? ''

/** Text as HTML that shows it letter by letter. */
export const escapeHtml = (text: string): string =>
  text
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;')
    .replaceAll('"', '&quot;')

/** A text as a part of a regular expression that finds it as it stands. */
export const escapePattern = (text: string): string => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

/** The beginning of a text, in 16-bit units at most, without half a character at its end. */
export const beginningOf = (text: string, most: number): string =>
  text.slice(0, most).replace(/[\ud800-\udbff]$/, '')

/** A short name for a text: equal texts have the same one, also in what was stored long ago. */
export function hashText(text: string): string {
  let hash = 5381
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash, 33) ^ text.charCodeAt(i)
  return (hash >>> 0).toString(36)
}
