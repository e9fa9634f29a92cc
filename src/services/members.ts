import { type Fields, readJson } from '@/utils/json'

// Like the readers in `utils/json`, but through JSON texts: as such the app's server hands on what
// devices have stored.

export function decoded(value: unknown): unknown {
  if (typeof value !== 'string' || !/^\s*[[{"]/.test(value)) return value
  return readJson(value) ?? value
}

export const membersOf = (value: unknown): Fields => {
  const given = decoded(value)
  return typeof given === 'object' && given !== null && !Array.isArray(given) ? { ...given } : {}
}

/** The rows of a list that are objects: an odd one must not take the others along. */
export const rowsOf = (value: unknown): Fields[] => {
  const given = decoded(value)
  const rows = Array.isArray(given) ? given.map(decoded) : []
  return rows.filter((row) => typeof row === 'object' && row !== null).map(membersOf)
}

export const countOf = (value: unknown, fallback = 0): number =>
  typeof value === 'number' && Number.isFinite(value) ? value : fallback

/** The text that the readers of the record's JSON columns take. */
export const jsonOf = (value: unknown): string =>
  typeof value === 'string' ? value : JSON.stringify(value ?? null)
