const YEARS = 20
const NEAR_YEARS = 5

/** The years to choose from, newest first: some at hand, the others on a wheel. */
export function filterYears(current: number): { near: number[]; older: number[] } {
  const years = Array.from({ length: YEARS }, (_, ago) => current - ago)
  return { near: years.slice(0, NEAR_YEARS), older: years.slice(NEAR_YEARS) }
}
