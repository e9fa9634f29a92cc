import { useState } from 'react'
import { usePages } from '@/kit/lists/usePages'
import { getSharedListItemFeeds } from '@/services/shared-lists'
import type { CursorPage } from '@/types/community'
import type { SharedListNote } from '@/types/shared-list'

const FAILED: CursorPage<SharedListNote> = {
  list: [],
  nextCursor: '',
  hasMore: false,
  failed: true,
}

/** What members have written about a work, page after page. */
export function useItemNotes(listId: string, itemId: string) {
  const [notes, setNotes] = useState<readonly SharedListNote[]>([])
  const pages = usePages(
    async (cursor) => (await getSharedListItemFeeds(listId, itemId, cursor)).data ?? FAILED,
    (page) => setNotes((shown) => [...shown, ...page]),
  )
  return { ...pages, notes }
}
