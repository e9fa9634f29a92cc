import type { TextBlock } from '@/types/recognition'

const WIDE = '[\\u2e80-\\u9fff\\uff00-\\uffef]'
/** The recogniser puts blanks between Chinese characters. */
const NEEDLESS_BLANK = new RegExp(`(?<=${WIDE}) | (?=${WIDE})`, 'g')

/** The app joins lines with nothing between them: English words would run together. */
const ENDS_IN_LATIN = /\p{Script=Latin}[\d!"'),.:;?\]’”，]*$/u

const tidy = (words: string[]): string => {
  const line = words.join(' ').replace(NEEDLESS_BLANK, '').trim()
  return ENDS_IN_LATIN.test(line) ? `${line} ` : line
}

const LINE = '4'
const WORD = '5'

/** Reads the recogniser's table: each line of the picture, and after it its words. */
export function linesOf(table: string): TextBlock[] {
  const lines: { words: string[]; location: TextBlock['location'] }[] = []
  for (const row of table.split('\n')) {
    const [level, , , , , , left, top, width, height, , word = ''] = row.split('\t')
    if (level === WORD) lines.at(-1)?.words.push(word)
    if (level !== LINE) continue
    const [x, y, w, h] = [left, top, width, height].map(Number)
    lines.push({ words: [], location: { left: x, top: y, width: w, height: h } })
  }
  return lines
    .map(({ words, location }) => ({ words: tidy(words), location }))
    .filter(({ words }) => words.trim())
}
