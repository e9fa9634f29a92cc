import { verticalForm } from './vertical-forms'

export interface SpineFont {
  fontSize: number
  lineHeight: number
}

/** One text as it stands on a spine; all lengths in points. */
export interface SpineTextLayout {
  text: string
  /** In upright columns; otherwise as a line that is turned to read from the top downwards. */
  vertical: boolean
  /** First column first, one character a line. A turned text is a single entry. */
  columns: string[]
  /** How many columns or lines it may take. */
  maxLines: number
  fontSize: number
  lineHeight: number
  /** The room across the spine and along it. */
  width: number
  height: number
}

/** A text with what its font makes of it; lengths count in font sizes. */
interface PreparedText {
  text: string
  vertical: boolean
  characters: string[]
  maxLines: number
  font: SpineFont
  lineFactor: number
  /** What one character takes along the spine, and one column or line across it. */
  along: number
  across: number
  /** The whole text in one line, in points. */
  extent: number
}

const LEAST_LINE_FACTOR = 1.2
const COLUMN_WIDTH = 1.2

/**
 * Han, Hiragana, Katakana and Hangul. Written out, since the engines of older phones do not know
 * the newest ideographs.
 */
const UPRIGHT =
  /[\u2E80-\u2E99\u2E9B-\u2EF3\u2F00-\u2FD5\u3005\u3007\u3021-\u3029\u3038-\u303B\u3400-\u4DBF\u4E00-\u9FFF\uF900-\uFA6D\uFA70-\uFAD9\u{16FE2}\u{16FE3}\u{16FF0}-\u{16FF6}\u{20000}-\u{2A6DF}\u{2A700}-\u{2B81D}\u{2B820}-\u{2CEAD}\u{2CEB0}-\u{2EBE0}\u{2EBF0}-\u{2EE5D}\u{2F800}-\u{2FA1D}\u{30000}-\u{3134A}\u{31350}-\u{33479}]|[\u3041-\u3096\u309D-\u309F\u{1B001}-\u{1B11F}\u{1B132}\u{1B150}-\u{1B152}\u{1F200}]|[\u30A1-\u30FA\u30FD-\u30FF\u31F0-\u31FF\u32D0-\u32FE\u3300-\u3357\uFF66-\uFF6F\uFF71-\uFF9D\u{1AFF0}-\u{1AFF3}\u{1AFF5}-\u{1AFFB}\u{1AFFD}\u{1AFFE}\u{1B000}\u{1B120}-\u{1B122}\u{1B155}\u{1B164}-\u{1B167}]|[\u1100-\u11FF\u302E\u302F\u3131-\u318E\u3200-\u321E\u3260-\u327E\uA960-\uA97C\uAC00-\uD7A3\uD7B0-\uD7C6\uD7CB-\uD7FB\uFFA0-\uFFBE\uFFC2-\uFFC7\uFFCA-\uFFCF\uFFD2-\uFFD7\uFFDA-\uFFDC]/u

/** Flags, and signs with all that joins them: accents, skin tones, families. */
const CHARACTER =
  /[\u{1F1E6}-\u{1F1FF}]{2}|.(?:\p{M}|[\u{1F3FB}-\u{1F3FF}]|[\u{E0020}-\u{E007F}]|\u200D.?)*/gsu

/** "[英] 某人" would leave a hole in a column. */
const SPACE_AFTER_COUNTRY = /^(\s*[([【（［][^)\]】）］]+[)\]】）］])\s+/u

const single = (text: string): string => text.replace(/\s+/gu, ' ')

function prepare(text: string, font: SpineFont, maxLines: number, vertical: boolean) {
  const signs = text.match(CHARACTER) ?? []
  const characters = vertical ? signs.map(verticalForm) : signs
  const lineFactor = Math.max(LEAST_LINE_FACTOR, font.lineHeight / font.fontSize)
  const along = vertical ? lineFactor : 1
  return {
    vertical,
    characters,
    maxLines,
    font,
    lineFactor,
    along,
    across: vertical ? COLUMN_WIDTH : lineFactor,
    extent: characters.length * font.fontSize * along,
  }
}

export const prepareTitle = (text: string, font: SpineFont): PreparedText => ({
  text,
  ...prepare(single(text), font, 2, UPRIGHT.test(text)),
})

export function prepareAuthor(text: string, font: SpineFont): PreparedText {
  const vertical = UPRIGHT.test(text)
  const line = single(text)
  return {
    text,
    ...prepare(vertical ? line.replace(SPACE_AFTER_COUNTRY, '$1') : line, font, 1, vertical),
  }
}

/** How wide a spine must be for the text to stand there at a font size, as far as lines help. */
export function neededWidth(prepared: PreparedText, room: number, minimumFontSize: number): number {
  if (prepared.text === '') return 0
  const { characters, font, maxLines, along, across } = prepared
  const fontSize = Math.min(minimumFontSize, font.fontSize)
  const perLine = Math.max(1, Math.floor(Math.max(1, room - 2) / (fontSize * along)))
  const lines = Math.min(maxLines, Math.ceil(characters.length / perLine))
  return lines * fontSize * across + 2
}

/** The text in as many lines as let it be largest; fewer where that makes no difference. */
export function fitText(
  { text, vertical, characters, maxLines, font, lineFactor, along, across }: PreparedText,
  width: number,
  height: number,
): SpineTextLayout {
  const count = characters.length
  const perLine = (lines: number) => Math.max(1, Math.ceil(count / lines))
  let fontSize = 0
  let lines = 1
  for (let j = 1; j <= Math.min(maxLines, Math.max(1, count)) && fontSize < font.fontSize; j += 1) {
    const size = Math.min(
      font.fontSize,
      Math.max(1, height - 2) / (perLine(j) * along),
      Math.max(1, width - 2) / (j * across),
    )
    if (size > fontSize) {
      fontSize = size
      lines = j
    }
  }
  const column = perLine(lines)
  return {
    text,
    vertical,
    columns: vertical
      ? Array.from({ length: lines }, (_, i) =>
          characters.slice(i * column, (i + 1) * column).join('\n'),
        )
      : [single(text)],
    maxLines,
    fontSize,
    lineHeight: fontSize * lineFactor,
    width,
    height,
  }
}
