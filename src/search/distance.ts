/** How many letters must be put in, taken out or changed to make one text of the other. */
export function minDistance(a: string, b: string): number {
  let above = Array.from({ length: b.length + 1 }, (_, j) => j)
  for (let i = 1; i <= a.length; i += 1) {
    const row = [i]
    for (let j = 1; j <= b.length; j += 1) {
      const changed = above[j - 1] + (a[i - 1] === b[j - 1] ? 0 : 1)
      row.push(Math.min(above[j] + 1, row[j - 1] + 1, changed))
    }
    above = row
  }
  return above[b.length]
}
