import type { TableName } from './schema'

/** Which rows of a table a commit touched; "all" when they were too many to name. */
export type ChangedIds = Set<string> | 'all'
export type Changes = Map<TableName, ChangedIds>

const MOST_NAMED = 500

export function addChange(changes: Changes, table: TableName, ids: Iterable<string> | 'all'): void {
  const known = changes.get(table)
  if (known === 'all') return
  if (ids === 'all') {
    changes.set(table, 'all')
    return
  }
  const all = new Set([...(known ?? []), ...ids])
  changes.set(table, all.size > MOST_NAMED ? 'all' : all)
}

export function mergeChanges(into: Changes, more: Changes): void {
  for (const [table, ids] of more) addChange(into, table, ids)
}
