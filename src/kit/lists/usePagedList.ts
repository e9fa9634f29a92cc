import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { t } from '@/i18n/i18n'
import { onReturn } from '@/platform/connection'
import { showMsg } from '@/utils/toast'
import { type AskPage, type Page, withoutShown } from './pages'
import type { RefreshState } from './refresh'

interface Loaded<T, C> extends Page<T, C> {
  state: RefreshState
}

interface Reload {
  inSight: boolean
  /** When another one comes into sight than the list has loaded under, it loads anew. */
  version: unknown
}

const FAILED = Symbol('failed')

/** A list from the server, page by page; `list` is what a `RefreshListView` takes. */
export function usePagedList<T, C>(
  idOf: (row: T) => string,
  ask: AskPage<T, C>,
  { inSight, version }: Reload = { inSight: true, version: null },
) {
  const [loaded, setLoaded] = useState<Loaded<T, C>>({ list: [], next: null, state: 'Refreshing' })
  const latest = useRef(0)
  const refreshing = useRef<Promise<void> | null>(null)
  const loadedUnder = useRef<unknown>(version)
  /** A load that was under way may bring them back. */
  const removed = useRef(new Set<string>())

  const fail = (from: C | null) => {
    // The next sight of it is another try.
    if (from === null) loadedUnder.current = FAILED
    const isRefresh = from === null && loaded.list.length > 0
    if (isRefresh) showMsg(t('shared_list_load_fail'))
    setLoaded((before) => ({
      ...before,
      // After a failed refresh the rows go on as before.
      state: !isRefresh ? 'Failure' : before.next === null ? 'NoMoreData' : 'CanLoadMore',
    }))
  }
  const load = async (from: C | null) => {
    latest.current += 1
    const turn = latest.current
    // The client has logged it.
    const page = await ask(from, from === null ? [] : loaded.list).catch(() => null)
    if (turn !== latest.current) return
    if (!page || page.failed) {
      fail(from)
      return
    }
    setLoaded((before) => {
      const shown = from === null ? [] : before.list
      const there = page.list.filter((row) => !removed.current.has(idOf(row)))
      return {
        list: [...shown, ...withoutShown(shown, there, idOf)],
        next: page.next,
        state: page.next === null ? 'NoMoreData' : 'CanLoadMore',
      }
    })
  }

  const refresh = (): Promise<void> => {
    loadedUnder.current = version
    removed.current.clear()
    const work = load(null).finally(() => {
      if (refreshing.current === work) refreshing.current = null
    })
    refreshing.current = work
    return work
  }
  /** Has the list refresh as at its beginning. */
  const begin = () => setLoaded((before) => ({ ...before, state: 'Refreshing' }))
  const loadMore = () => refreshing.current ?? load(loaded.next)
  const remove = (id: string) => {
    removed.current.add(id)
    setLoaded((before) => ({ ...before, list: before.list.filter((row) => idOf(row) !== id) }))
  }

  const look = useEffectEvent(() => {
    if (version !== loadedUnder.current) void refresh()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: another version counts, too
  useEffect(() => {
    if (inSight) look()
  }, [inSight, version])

  const isMissing = loaded.list.length === 0 && loaded.state === 'Failure'
  const tryAgain = useEffectEvent(begin)
  useEffect(() => (isMissing ? onReturn(() => tryAgain()) : undefined), [isMissing])

  // Without rows the list on the screen never asks for more.
  const bareAt = loaded.list.length === 0 && loaded.state === 'CanLoadMore' ? loaded.next : null
  const goOn = useEffectEvent(loadMore)
  useEffect(() => {
    if (bareAt !== null) void goOn()
  }, [bareAt])

  return {
    refresh,
    begin,
    remove,
    list: {
      data: loaded.list,
      state: loaded.state,
      keyExtractor: (row: T, index: number) => idOf(row) || String(index),
      onHeaderRefresh: refresh,
      onFooterRefresh: loadMore,
    },
  }
}
