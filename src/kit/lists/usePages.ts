import { useRef, useState } from 'react'
import type { CursorPage } from '@/types/community'

export interface Pages {
  /** Nothing has been asked for yet in "new". */
  state: 'new' | 'open' | 'loading' | 'failed' | 'end'
  /** Loads the next page, one at a time, or the one that failed. */
  load(): Promise<void>
}

/** Asks for a list page by page and hands each one on. `usePagedList` keeps plain rows. */
export function usePages<T>(
  ask: (cursor: string) => Promise<CursorPage<T>>,
  take: (page: T[]) => void,
): Pages {
  const place = useRef({ cursor: '', loading: false, hasMore: true, wasEmpty: false })
  const [state, setState] = useState<Pages['state']>('new')

  const load = async () => {
    const { current } = place
    if (current.loading || !current.hasMore) return
    current.loading = true
    setState('loading')
    const { list, nextCursor, hasMore, failed } = await ask(current.cursor)
    current.loading = false
    if (failed) {
      setState('failed')
      return
    }
    take(list)
    // A list without anything is asked for once more: others may have begun it meanwhile.
    const mayBegin = current.cursor === '' && list.length === 0 && !current.wasEmpty
    place.current = {
      cursor: list.length > 0 ? nextCursor : current.cursor,
      loading: false,
      hasMore: mayBegin || (list.length > 0 && hasMore),
      wasEmpty: list.length === 0,
    }
    setState(place.current.hasMore ? 'open' : 'end')
  }
  return { state, load }
}
