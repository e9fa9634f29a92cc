/** The members of an object from outside, which nobody has looked at yet. */
export type Fields = Record<string, unknown>

/** What a text says in JSON; undefined when it is none. */
export function readJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

// For what may be missing: anything else counts as empty. `textOf` does the same for texts.

export const fieldsOf = (value: unknown): Fields =>
  typeof value === 'object' && value !== null ? { ...value } : {}

export const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])

export const entriesOf = (value: unknown): Fields[] => listOf(value).map(fieldsOf)

// For what nothing can be read without: anything else fails the reading.

export function expectFields(value: unknown): Fields {
  if (typeof value !== 'object' || value === null) throw new TypeError('not an object')
  return { ...value }
}

export function expectEntries(value: unknown): Fields[] {
  if (!Array.isArray(value)) throw new TypeError('not a list')
  return value.map(expectFields)
}

export function expectText(value: unknown): string {
  if (typeof value !== 'string') throw new TypeError('not a text')
  return value
}
