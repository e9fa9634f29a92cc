/** The nearest value that lies between the two; where they cross, the least one holds. */
export function clamp(value: number, least: number, most: number): number {
  'worklet'
  return Math.max(least, Math.min(most, value))
}

/** A number of people, which the server also sends as text; what is none counts as 0. */
export const headCount = (value: unknown): number => Math.max(0, Number(value) || 0)
