import { readJson } from '@/utils/json'

const MOST_DEPTH = 100

/** Looks at everything that is read of a record, so it makes no lists on its way. */
function isDeeper(value: unknown, most: number): boolean {
  if (typeof value !== 'object' || value === null) return false
  if (most === 0) return true
  for (const name in value) {
    if (isDeeper(value[name as keyof typeof value], most - 1)) return true
  }
  return false
}

/** Neither SQLite nor the engines write very deep JSON again, and a sync must do both. */
function parse(text: string): unknown {
  const value = readJson(text)
  return text.length > 2 * MOST_DEPTH && isDeeper(value, MOST_DEPTH) ? undefined : value
}

/** The list in a JSON column, a new one at every call; anything else reads as empty. */
export function readList<T>(text: string): T[] {
  if (text === '[]') return []
  const value = parse(text)
  return Array.isArray(value) ? value : []
}

/** The object in a JSON column, in the same way. */
export function readObject<T extends object>(text: string): Partial<T> {
  if (text === '{}') return {}
  const value = parse(text)
  return typeof value === 'object' && value !== null && !Array.isArray(value) ? value : {}
}

/** Older records hold one name in place of a list. */
export function readNames(text: string): string[] {
  if (text.startsWith('[')) return readList(text).filter((name) => typeof name === 'string')
  const value = parse(text)
  const name = typeof value === 'string' ? value : text
  return name && value !== null ? [name] : []
}

export function readContent(text: string): string | Record<string, unknown> {
  const value = parse(text)
  return typeof value === 'string' ? value : readObject(text)
}

/** A column's date as ISO text; empty without one. */
export function isoText(time: number): string {
  const date = new Date(time)
  // Dates beyond the calendar have no text.
  return time && Number.isFinite(date.getTime()) ? date.toISOString() : ''
}
