import { useEffect, useEffectEvent, useState } from 'react'
import { COMMON } from '@/constants/common'
import { searchDetail } from '@/search/detail'
import type { CatalogueDetail } from '@/types/search'
import { movieDateKey, movieDateSource } from '@/works/film-dates'
import { type EntryParams, initialEntry } from './entry-values'
import type { StoredRecord } from './useStoredRecord'

/** The detail that tells a film's date: a fresh one for a film without a date, else the route's. */
export function useDateDetail(
  params: EntryParams,
  record: StoredRecord | null,
  uid: string,
): CatalogueDetail | undefined {
  const [found, setFound] = useState<{ key: string; detail: CatalogueDetail }>()
  const isUndated =
    record?.type === COMMON.MOVIE &&
    !record.extra?.pubdateEdited &&
    initialEntry(params, record, uid).pubdate === ''
  const key = isUndated ? movieDateKey(record) : ''

  const ask = useEffectEvent(async (isCurrent: () => boolean) => {
    if (!record) return
    const detail = await searchDetail(record)
    if (isCurrent() && detail && movieDateSource(record, detail)) setFound({ key, detail })
  })
  useEffect(() => {
    if (!key) return
    let current = true
    ask(() => current).catch((error: unknown) => console.warn('[film date]:', error))
    return () => {
      current = false
    }
  }, [key])

  return key && found?.key === key ? found.detail : params.detail
}
