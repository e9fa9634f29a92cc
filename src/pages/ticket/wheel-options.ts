import { plainNumber } from './seats-and-formats'

export interface Option {
  value: string
  label: string
}

/** Where a wheel opens. A value that it does not offer stands before the others, not on one of them. */
export function placeOnWheel(
  options: readonly Option[],
  value: string,
): { options: readonly Option[]; value: string } {
  const known = [value, plainNumber(value)].find((text) =>
    options.some((option) => option.value === text),
  )
  if (known !== undefined) return { options, value: known }
  return { options: [{ value, label: value }, ...options], value }
}
