import { COMMON } from '@/constants/common'
import type { SearchHit, SearchOriginTable } from '@/types/search'
import type { UserBrief } from '@/types/server'
import { isSameWork, type WorkIdentity } from '@/utils/same-work'
import { type SearchMode, USERS } from './search-mode'

export type SearchRow = SearchHit | UserBrief

export const isUser = (row: SearchRow): row is UserBrief => 'objectId' in row

export const rowKey = (row: SearchRow): string =>
  isUser(row) ? row.objectId : [row.origin, row.mediaType, row.id].join('/')

/** What stands on the screen keeps its place; only what is new comes after it. */
export function extendRows(
  rows: readonly SearchRow[],
  found: readonly SearchRow[],
): readonly SearchRow[] {
  const shown = new Set(rows.map(rowKey))
  const fresh = found.filter((row) => {
    const key = rowKey(row)
    if (shown.has(key)) return false
    shown.add(key)
    return true
  })
  return fresh.length > 0 ? [...rows, ...fresh] : rows
}

/** What has become of the rows since they were found. */
export interface RowNews {
  /** Works that the user has taken into the record, the last first, with the records' ids. */
  taken: readonly { work: WorkIdentity; id: string }[]
  /** Records that were changed, by their ids; null for those that are gone. */
  changed: ReadonlyMap<string, SearchHit | null>
}

export const recordOf = (row: SearchRow, { taken }: RowNews): string | undefined => {
  if (isUser(row)) return undefined
  if (row.origin === 'local') return String(row.id)
  return taken.find(({ work }) => isSameWork({ ...row, did: row.id }, work))?.id
}

/** A hit whose record is deleted again can be taken anew; a row that was only a record goes. */
export const upToDate = (rows: readonly SearchRow[], news: RowNews): readonly SearchRow[] =>
  rows.flatMap((row) => {
    const id = recordOf(row, news)
    if (!id || isUser(row)) return row
    const record = news.changed.get(id)
    if (record === null) return row.origin === 'local' ? [] : row
    return record ?? { ...row, id, origin: 'local' }
  })

/**
 * What a search did not bring: anything, anything from outside the record, anything from the record
 * where no source was asked, or any user.
 */
export type Missing = 'all' | 'outside' | 'own' | 'users'

export function missingIn(
  rows: readonly SearchRow[],
  mode: SearchMode,
  sources: SearchOriginTable,
): Missing | null {
  if (mode === USERS) return rows.length === 0 ? 'users' : null
  const asked = !!sources[COMMON.TABS[mode - 1]]?.length
  if (rows.length === 0) return asked ? 'all' : 'own'
  return asked && rows.every((row) => !isUser(row) && row.origin === 'local') ? 'outside' : null
}
