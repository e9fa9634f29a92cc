/** The nearest value that lies between the two; where they cross, the least one holds. */
export function clamp(value: number, least: number, most: number): number {
  'worklet'
  return Math.max(least, Math.min(most, value))
}
