import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { RefreshState } from '@/kit/lists/refresh'

export interface Page<T, C> {
  list: readonly T[]
  /** Where the next page begins; null after the last one. */
  next: C | null
  /** There is nothing because the server has not answered. */
  failed?: boolean
}

interface Loaded<T, C> extends Page<T, C> {
  state: RefreshState
}

interface Reload {
  inSight: boolean
  /** When another one comes into sight than the list has loaded under, it loads anew. */
  version: unknown
}

const FAILED = Symbol('failed')

/** A list from the server, page by page, for a `RefreshListView`. */
export function usePages<T extends { id: string }, C>(
  ask: (from: C | null) => Promise<Page<T, C>>,
  { inSight, version }: Reload = { inSight: true, version: null },
) {
  const [loaded, setLoaded] = useState<Loaded<T, C>>({ list: [], next: null, state: 'Refreshing' })
  const latest = useRef(0)
  const refreshing = useRef<Promise<void> | null>(null)
  const loadedUnder = useRef<unknown>(version)

  const load = async (from: C | null) => {
    latest.current += 1
    const turn = latest.current
    // The client has logged it.
    const page = await ask(from).catch(() => null)
    if (turn !== latest.current) return
    // The next sight of it is another try.
    if ((!page || page.failed) && from === null) loadedUnder.current = FAILED
    setLoaded((before) => {
      if (!page || (page.failed && from !== null)) return { ...before, state: 'Failure' }
      const state = page.next === null ? 'NoMoreData' : 'CanLoadMore'
      return { ...page, list: from === null ? page.list : append(before.list, page.list), state }
    })
  }

  const refresh = (): Promise<void> => {
    loadedUnder.current = version
    const work = load(null).finally(() => {
      if (refreshing.current === work) refreshing.current = null
    })
    refreshing.current = work
    return work
  }
  /** Has the list refresh as at its beginning. */
  const begin = () => setLoaded((before) => ({ ...before, state: 'Refreshing' }))
  const loadMore = () => refreshing.current ?? load(loaded.next)

  const look = useEffectEvent(() => {
    if (version !== loadedUnder.current) void refresh()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: another version counts, too
  useEffect(() => {
    if (inSight) look()
  }, [inSight, version])

  return { list: loaded.list, state: loaded.state, refresh, begin, loadMore }
}

/** What came in since moves others to the next page, where they are listed once more. */
function append<T extends { id: string }>(shown: readonly T[], more: readonly T[]): readonly T[] {
  const known = new Set(shown.map(({ id }) => id))
  return [...shown, ...more.filter(({ id }) => id === '' || !known.has(id))]
}
