import { SEARCH_ORIGIN_DEFAULT } from '@/search/offered-sources'
import type { TypeKey } from '@/types/item'
import type { SearchOriginTable } from '@/types/search'

/** The sources in force: a saved table counts as soon as it has any type in it. */
export const chosenSources = (saved: SearchOriginTable | undefined): SearchOriginTable =>
  saved && Object.keys(saved).length > 0 ? saved : SEARCH_ORIGIN_DEFAULT

export function toggleSource(
  table: SearchOriginTable,
  key: TypeKey,
  label: string,
): SearchOriginTable {
  const sources = table[key] ?? []
  const others = sources.filter((source) => source !== label)
  return { ...table, [key]: others.length < sources.length ? others : [...sources, label] }
}
