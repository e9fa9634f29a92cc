import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { RefreshState } from '@/kit/lists/refresh'
import { type AskPage, withoutShown } from './pages'

interface Loaded<T> {
  rows: readonly T[]
  cursor: string
  state: RefreshState
}

/** A list that grows page by page; `list` is what the list on the screen takes. */
export function usePagedList<T>(idOf: (row: T) => string, ask: AskPage<T>) {
  const [loaded, setLoaded] = useState<Loaded<T>>({ rows: [], cursor: '', state: 'Refreshing' })
  /** Only the latest load counts. */
  const latest = useRef({})
  /** A load that was under way may bring them back. */
  const removed = useRef(new Set<string>())

  const load = async (shown: readonly T[], cursor: string) => {
    const asked = {}
    latest.current = asked
    const page = await ask(shown, cursor)
    if (latest.current !== asked) return
    if (page.failed) {
      setLoaded((now) => ({ ...now, state: 'Failure' }))
      return
    }
    const there = page.rows.filter((row) => !removed.current.has(idOf(row)))
    setLoaded(({ rows }) => {
      const before = shown.length > 0 ? rows : []
      return {
        rows: [...before, ...withoutShown(before, there, idOf)],
        cursor: page.nextCursor ?? '',
        state: page.hasMore ? 'CanLoadMore' : 'NoMoreData',
      }
    })
  }

  const reload = () => {
    removed.current.clear()
    return load([], '')
  }

  // Without rows the list on the screen never asks for more.
  const isBare = loaded.rows.length === 0 && loaded.state === 'CanLoadMore'
  const reloadBare = useEffectEvent(reload)
  useEffect(() => {
    if (isBare) void reloadBare()
  }, [isBare])

  return {
    reload,
    remove: (id: string) => {
      removed.current.add(id)
      setLoaded((now) => ({ ...now, rows: now.rows.filter((row) => idOf(row) !== id) }))
    },
    list: {
      data: loaded.rows,
      state: loaded.state,
      keyExtractor: idOf,
      onHeaderRefresh: reload,
      onFooterRefresh: () => load(loaded.rows, loaded.cursor),
    },
  }
}
