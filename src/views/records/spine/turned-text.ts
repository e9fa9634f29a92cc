import type { SpineTextLayout } from './spine-text'

/** Widths in font sizes, on the safe side. */
const LETTERS: readonly [RegExp, number][] = [
  [/[\s.,:;'’!|()[\]ijlftrI]/u, 0.36],
  [/[mwMW@%—]/u, 0.92],
  [/\p{Lu}/u, 0.7],
  [/[\p{L}\p{N}\p{P}]/u, 0.58],
  [/\p{M}/u, 0],
]

/** Pictures and what else is no letter. */
const SIGN = 1.3

const known = new Map<string, number>()

function letterWidth(letter: string): number {
  let width = known.get(letter)
  if (width === undefined) {
    width = LETTERS.find(([letters]) => letters.test(letter))?.[1] ?? SIGN
    known.set(letter, width)
  }
  return width
}

const widthOf = (text: string): number =>
  [...text].reduce((sum, letter) => sum + letterWidth(letter), 0)

/**
 * The size at which a turned text is drawn. The layout gives each letter a full square, which
 * would leave half of the spine empty and the print tiny, so the room is used as letters need it.
 */
export function turnedFontSize(
  { columns: [text = ''], maxLines, fontSize, lineHeight, width, height }: SpineTextLayout,
  most: number,
  least: number,
): number {
  const factor = lineHeight / fontSize
  const length = widthOf(text)
  let best = fontSize
  for (let lines = 1; lines <= maxLines; lines += 1) {
    // Lines break between words and so are not equally long.
    const longest = lines === 1 ? length : (length / lines) * 1.2
    best = Math.max(best, Math.min((height - 2) / longest, (width - 1) / (lines * factor)))
  }
  return Math.min(most, Math.max(least, best))
}
