/** More pairs than that are not compared: nobody waits for a merge. */
const MOST_PAIRS = 4_000_000

/**
 * For each entry of a list its place in another one, or -1: as many as possible that stand in the same
 * order in both. Of very long lists that differ from end to end only the ends are compared.
 */
export function commonPlaces(list: readonly string[], other: readonly string[]): number[] {
  const places = list.map(() => -1)
  let start = 0
  while (start < list.length && start < other.length && list[start] === other[start]) {
    places[start] = start
    start += 1
  }
  let [end, otherEnd] = [list.length, other.length]
  while (end > start && otherEnd > start && list[end - 1] === other[otherEnd - 1]) {
    end -= 1
    otherEnd -= 1
    places[end] = otherEnd
  }
  const width = otherEnd - start + 1
  if ((end - start) * width > MOST_PAIRS) return places

  /** How many are common from a pair of places on. */
  const common = new Uint16Array((end - start + 1) * width)
  const at = (i: number, j: number): number => (i - start) * width + j - start
  const from = (i: number, j: number): number => common[at(i, j)]
  for (let i = end - 1; i >= start; i -= 1) {
    for (let j = otherEnd - 1; j >= start; j -= 1) {
      common[at(i, j)] =
        list[i] === other[j] ? from(i + 1, j + 1) + 1 : Math.max(from(i + 1, j), from(i, j + 1))
    }
  }
  for (let i = start, j = start; i < end && j < otherEnd; ) {
    if (list[i] === other[j]) places[i++] = j++
    else if (from(i + 1, j) >= from(i, j + 1)) i += 1
    else j += 1
  }
  return places
}
