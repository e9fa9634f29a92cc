import { useAtomValue } from 'jotai'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useText } from '@/i18n/i18n'
import { autoFillUserItemDetail, canAutoFillDetail } from '@/search/auto-fill'
import { searchDetail } from '@/search/detail'
import { userInfoAtom } from '@/state/user-info'
import type { UserItem } from '@/types/record'
import type { CatalogueDetail } from '@/types/search'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { hasMeaningfulDetail } from '@/works/work-detail'
import { detailSource, needsCatalogue, shownDetail } from './shown-detail'

/**
 * The description of a work, and the way to fill what its record lacks from the catalogue. Unlike
 * `useCatalogueDetail` it asks the catalogue only where the record lacks a description or a film's date.
 */
export function useShownDetail(item: UserItem, onFilled: (detail: CatalogueDetail) => void) {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const t = useText()
  const source = detailSource(item, uid)
  const [answer, setAnswer] = useState<{ source: string; detail: CatalogueDetail | null }>()
  const [filling, setFilling] = useState(false)
  /** Of the filling under way; what comes of an earlier one is of no interest any more. */
  const token = useRef<object>(null)

  const found = answer?.source === source ? answer.detail : undefined
  const asks = found === undefined && !filling && needsCatalogue(item, uid)
  const ask = useEffectEvent(() => {
    let live = true
    void searchDetail(item).then((detail) => live && setAnswer({ source, detail }))
    return () => {
      live = false
    }
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: another source is asked anew
  useEffect(() => {
    if (asks) return ask()
  }, [asks, source])

  const fill = async (isCurrent: () => boolean) => {
    const detail = await searchDetail(item, { forceRefresh: true })
    if (!isCurrent()) return
    if (!hasMeaningfulDetail(detail, item)) throw new Error('Empty detail')
    const { updatedCount } = await autoFillUserItemDetail(database, item, detail, uid)
    if (!isCurrent()) return
    setAnswer({ source, detail })
    onFilled(detail)
    showMsg(
      updatedCount > 0
        ? t('detail_auto_fill_success', { count: updatedCount })
        : t('detail_auto_fill_complete'),
    )
  }
  const end = () => {
    token.current = null
    setFilling(false)
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: a filling ends with its source
  useEffect(() => end, [source])

  const canFill = canAutoFillDetail(item, uid)
  const autoFill = () => {
    if (!canFill || token.current) return
    const own = {}
    const isCurrent = () => token.current === own
    token.current = own
    setFilling(true)
    fill(isCurrent)
      .catch((error: unknown) => {
        console.warn('[auto-fill]:', error)
        if (isCurrent()) showMsg(t('detail_auto_fill_failed'))
      })
      .finally(() => isCurrent() && end())
  }
  return { detail: shownDetail(item, uid, found), canFill, filling, autoFill }
}
