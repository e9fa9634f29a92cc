import { useState } from 'react'
import { usePages } from '@/kit/lists/usePages'
import { getSharedListItemFeeds } from '@/services/shared-lists'
import type { SharedListNote } from '@/types/shared-list'

/** What members have written about a work, page after page. */
export function useItemNotes(listId: string, itemId: string) {
  const [notes, setNotes] = useState<readonly SharedListNote[]>([])
  const pages = usePages(
    (cursor) => getSharedListItemFeeds(listId, itemId, cursor),
    (page) => setNotes((shown) => [...shown, ...page]),
  )
  return { ...pages, notes }
}
