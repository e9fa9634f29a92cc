/** How older records wrote a rating. */
const OLD_CODES: Record<number, number> = { 0: 1, 1: 3, 2: 5, 5: 0.5 }

/** The stars of a rating code, which counts tenths; null without a rating. */
export function resolveThumb(thumb: number | null | undefined): number | null {
  if (thumb == null || thumb === -1) return null
  return thumb >= 10 ? thumb / 10 : (OLD_CODES[thumb] ?? thumb)
}
