/** How small a title may get before it is cut. */
export const LEAST_TITLE = 0.72

type TitleSize = 'short' | 'medium' | 'long' | 'extraLong'

/** Stands in one line, where it gets smaller; longer ones are broken rather than cut. */
const WORD = /^[^\s\u2e80-\uffef]{1,13}$/

/** Beside a cover. */
export const titleLines = (title: string): number => (WORD.test(title) ? 1 : 2)

/** Chinese characters alone, which may be parted anywhere. */
const IDEOGRAPHS = /^[\u3400-\u4dbf\u4e00-\u9fff\uf900-\ufaff]{4,}$/

/** So many stand in two lines at the smallest size; longer titles fill their lines and are cut. */
const TWO_LINES = 12

function sizeOf(length: number): TitleSize {
  if (length <= 4) return 'short'
  if (length <= 6) return 'medium'
  return length <= 8 ? 'long' : 'extraLong'
}

/** How large the index card writes a title; beside a cover a Chinese one stands in two even lines. */
export function getIndexTitlePresentation(
  title: string,
  hasCover: boolean,
): { text: string; size: TitleSize } {
  const text = title.trim()
  if (!hasCover) return { text, size: 'short' }
  const characters = [...text]
  const size = sizeOf(characters.length)
  if (!IDEOGRAPHS.test(text) || characters.length > TWO_LINES) return { text, size }
  if (characters.length === 4) return { text, size: 'long' }
  const half = Math.ceil(characters.length / 2)
  const lines = [characters.slice(0, half), characters.slice(half)]
  return { text: lines.map((line) => line.join('')).join('\n'), size }
}
