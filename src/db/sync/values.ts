import type { SyncRow } from '@/types/sync'
import { readJson } from '@/utils/json'
import { type Column, columnsOf, type TableName } from '../schema'

export type Value = string | number

export interface TravellingColumn extends Pick<Column, 'kind' | 'default'> {
  name: string
}

/** What device and server tell each other of a row besides its id; the owner is the same for all. */
export const travellingColumns = (table: TableName): TravellingColumn[] => [
  ...Object.entries(columnsOf(table))
    .filter(([name]) => name !== 'owner')
    .map(([name, column]) => ({ name, kind: column.kind, default: column.default })),
  { name: 'created_at', kind: 'integer', default: 0 },
  { name: 'updated_at', kind: 'integer', default: 0 },
]

/** SQLite ends a text at that character. */
export const withoutNul = (text: string): string =>
  text.includes('\0') ? text.replaceAll('\0', '') : text

/** The value as its column holds it; undefined when it cannot. Both sides read with it. */
export function readValue({ kind }: TravellingColumn, value: unknown): Value | undefined {
  if (kind === 'text' || kind === 'json') {
    if (typeof value !== 'string') return undefined
    if (kind === 'json') return readJson(value) === undefined ? undefined : value
    return withoutNul(value)
  }
  if (typeof value !== 'number' || !Number.isFinite(value)) return undefined
  const number = kind === 'integer' ? Math.round(value) : value
  return Math.abs(number) <= Number.MAX_SAFE_INTEGER ? number : undefined
}

/** The columns of a row that hold what they should; others are left out. */
export function readRow(columns: readonly TravellingColumn[], row: object): Record<string, Value> {
  const given: Record<string, unknown> = { ...row }
  const values: Record<string, Value> = {}
  for (const column of columns) {
    const value = readValue(column, given[column.name])
    if (value !== undefined) values[column.name] = value
  }
  return values
}

/** A whole row as it travels: the other side fills in the defaults. */
export function packRow(
  columns: readonly TravellingColumn[],
  id: string,
  values: Record<string, Value>,
): SyncRow {
  const packed: SyncRow = { id }
  for (const { name, default: usual } of columns) {
    const value = values[name]
    if (value !== undefined && value !== usual) packed[name] = value
  }
  return packed
}

/**
 * The server takes no other ids. Screens of all users look notes up in objects by their ids: they must
 * not find there what every object has, such as "constructor".
 */
export const isRowId = (id: unknown): id is string =>
  typeof id === 'string' && /^[\w-]{1,64}$/.test(id) && !(id in Object.prototype)

/** The server takes no more than this for a row, written as JSON. */
export const MOST_ROW_BYTES = 8_000_000

/** Whether the server would refuse the values for their size. */
export function isTooLarge(values: object): boolean {
  let characters = 0
  for (const value of Object.values(values)) {
    if (typeof value === 'string') characters += value.length
  }
  // No character takes more than six bytes, so that hardly a row needs to be measured.
  if (characters * 6 < MOST_ROW_BYTES / 2) return false
  return new TextEncoder().encode(JSON.stringify(values)).length > MOST_ROW_BYTES
}
