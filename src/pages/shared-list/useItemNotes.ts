import { useRef, useState } from 'react'
import { getSharedListItemFeeds } from '@/services/shared-lists'
import type { SharedListNote } from '@/types/shared-list'

export interface ItemNotesState {
  status: 'idle' | 'loading' | 'failed' | 'ready'
  notes: readonly SharedListNote[]
  /** The next page is on its way. */
  loadingMore: boolean
  load(): Promise<void>
  loadMore(): Promise<void>
}

/** What members have written about a work, page after page. */
export function useItemNotes(listId: string, itemId: string): ItemNotesState {
  const [status, setStatus] = useState<ItemNotesState['status']>('idle')
  const [notes, setNotes] = useState<readonly SharedListNote[]>([])
  const [next, setNext] = useState({ cursor: '', hasMore: false })
  const [loadingMore, setLoadingMore] = useState(false)
  const running = useRef(false)

  const ask = async (cursor: string) => {
    running.current = true
    const { data } = await getSharedListItemFeeds(listId, itemId, cursor)
    running.current = false
    if (!data) return false
    setNotes((shown) => (cursor ? [...shown, ...data.list] : data.list))
    setNext({ cursor: data.nextCursor, hasMore: data.hasMore })
    return true
  }
  return {
    status,
    notes,
    loadingMore,
    async load() {
      if (running.current) return
      setStatus('loading')
      setStatus((await ask('')) ? 'ready' : 'failed')
    },
    async loadMore() {
      if (running.current || status !== 'ready' || !next.hasMore) return
      setLoadingMore(true)
      // After a failure, the next time that the end comes near asks again.
      await ask(next.cursor)
      setLoadingMore(false)
    },
  }
}
