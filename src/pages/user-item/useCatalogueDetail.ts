import { useAtomValue } from 'jotai'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { fillUserItemPageById, fillUserItemPublisherById } from '@/db/user-items'
import { canAutoFillDetail } from '@/search/auto-fill'
import { searchDetail } from '@/search/detail'
import { userInfoAtom } from '@/state/user-info'
import type { UserItem } from '@/types/record'
import type { CatalogueDetail } from '@/types/search'
import { useDatabase } from '@/views/database-context'
import { pageCount } from '@/works/page-count'
import { resolveExactOrigin } from '@/works/work-detail'

const NOTHING: CatalogueDetail = {}

/** What the catalogue knows of the work; it also fills a publisher and a page count that are missing. */
export function useCatalogueDetail(item: UserItem | null | undefined) {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const [detail, setDetail] = useState(NOTHING)
  /** Counts how often the detail page has filled it; then it knows better. */
  const filled = useRef(0)

  const fill = async (record: UserItem, isWanted: () => boolean) => {
    const found = await searchDetail(record)
    if (!found || !isWanted()) return
    setDetail(found)
    const director = found.director?.filter(Boolean).join(' / ') ?? ''
    if (!record.publisher && director) {
      await fillUserItemPublisherById(database, record.id, director)
    }
    const pages = pageCount(found.pages)
    const { page, pages: olderPage } = record.extra
    if (pages > 0 && !(Number(page) > 0) && !(Number(olderPage) > 0)) {
      await fillUserItemPageById(database, record.id, pages)
    }
  }

  const ask = useEffectEvent(() => {
    if (!item || !canAutoFillDetail(item, uid)) return
    const generation = filled.current
    let live = true
    fill(item, () => live && filled.current === generation).catch((error: unknown) => {
      console.warn('[catalogue detail]:', error)
    })
    return () => {
      live = false
    }
  })
  const source = item
    ? [item.id, item.did, resolveExactOrigin(item), item.type, item.extra.letterboxd?.tmdbId]
    : []
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another source asks again
  useEffect(() => ask(), [source.join('\n'), uid])

  const onFilled = (next: CatalogueDetail) => {
    filled.current += 1
    setDetail(next)
  }
  return { detail, onFilled }
}
