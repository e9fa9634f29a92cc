import { readJson } from '@/utils/json'

/** The members of an object that nobody has looked at yet. */
export type Members = Record<string, unknown>

export const countOf = (value: unknown, fallback = 0): number =>
  typeof value === 'number' && Number.isFinite(value) ? value : fallback

/** Some of the server's lists hold members as JSON texts. */
export function decoded(value: unknown): unknown {
  if (typeof value !== 'string' || !/^\s*[[{"]/.test(value)) return value
  return readJson(value) ?? value
}

export const membersOf = (value: unknown): Members => {
  const given = decoded(value)
  return typeof given === 'object' && given !== null && !Array.isArray(given) ? { ...given } : {}
}

/** The rows of a list that are objects: an odd one must not take the others along. */
export const listOf = (value: unknown): Members[] => {
  const given = decoded(value)
  const rows = Array.isArray(given) ? given.map(decoded) : []
  return rows.filter((row) => typeof row === 'object' && row !== null).map(membersOf)
}

export const jsonOf = (value: unknown): string =>
  typeof value === 'string' ? value : JSON.stringify(value ?? null)
