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

/** Lines of fewer pixels are hard to read. */
const LEAST_HEIGHT = 18

/** What seems to be a sign or two is often a shadow. */
const LEAST_SIGNS = 4

/** Also where nothing could be read at all. */
export function isSmallPrint(lines: TextBlock[]): boolean {
  const heights = lines
    .filter(({ words }) => words.trim().length >= LEAST_SIGNS)
    .map(({ location }) => location.height)
    .sort((a, b) => a - b)
  return (heights[Math.floor(heights.length / 2)] ?? 0) < LEAST_HEIGHT
}

const countOf = (text: string, letters: RegExp): number => text.match(letters)?.length ?? 0

/** An English word has several letters, a Chinese one a character or two. */
const isEnglish = (text: string): boolean =>
  countOf(text, /\p{Script=Latin}/gu) > countOf(text, /\p{Script=Han}/gu)

export const isMostlyEnglish = (lines: TextBlock[]): boolean =>
  isEnglish(lines.map(({ words }) => words).join(''))

const lieTogether = ({ location: a }: TextBlock, { location: b }: TextBlock): boolean =>
  Math.abs(a.top + a.height / 2 - b.top - b.height / 2) < Math.min(a.height, b.height) / 2 &&
  Math.min(a.left + a.width, b.left + b.width) - Math.max(a.left, b.left) >
    Math.max(a.width, b.width) / 2

/** Takes the English lines from a second reading, which takes the Chinese ones for something else. */
export const withEnglish = (lines: TextBlock[], english: TextBlock[]): TextBlock[] =>
  lines.map((line) =>
    isEnglish(line.words) ? (english.find((other) => lieTogether(line, other)) ?? line) : line,
  )
