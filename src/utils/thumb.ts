/** Ratings of older records, by their number of stars. */
export const OLD_THUMBS: ReadonlyMap<number, number> = new Map([
  [0, 1],
  [1, 3],
  [2, 5],
  [5, 0.5],
])

/** The stars of a rating code, which counts tenths; null without a rating. */
export function resolveThumb(thumb: number | null | undefined): number | null {
  if (thumb == null || thumb === -1) return null
  return thumb >= 10 ? thumb / 10 : (OLD_THUMBS.get(thumb) ?? thumb)
}
