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
import { detailSource } from './shown-detail'

const NOTHING: CatalogueDetail = {}

/** What the catalogue knows of the work; it also fills a publisher and a page count that are missing. */
export function useCatalogueDetail(item: UserItem) {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const source = detailSource(item, uid)
  const [answer, setAnswer] = useState({ source: '', detail: NOTHING })
  /** How often the detail page has filled the record: what was asked before then is out of date. */
  const filled = useRef(0)

  const fill = async (record: UserItem, isWanted: () => boolean) => {
    const found = await searchDetail(record)
    if (!isWanted()) return
    setAnswer({ source, detail: found ?? NOTHING })
    if (!found) return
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

  const asks = canAutoFillDetail(item, uid)
  const ask = useEffectEvent(() => {
    if (!asks) return
    const generation = filled.current
    let live = true
    fill(item, () => live && filled.current === generation).catch((error: unknown) => {
      console.warn('[catalogue detail]:', error)
    })
    return () => {
      live = false
    }
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another source asks again
  useEffect(() => ask(), [source])

  const onFilled = (next: CatalogueDetail) => {
    filled.current += 1
    setAnswer({ source, detail: next })
  }
  // What was found under another id says nothing of this work.
  const isAnswered = answer.source === source
  return { detail: isAnswered ? answer.detail : NOTHING, pending: asks && !isAnswered, onFilled }
}
