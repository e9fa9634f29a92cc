import { useIsFocused } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { getSharedListDetail } from '@/services/shared-lists'
import { userInfoAtom } from '@/state/user-info'
import type { SharedListDetail } from '@/types/shared-list'
import { useDatabase } from '@/views/database-context'
import type { SharedListProgressMap } from '@/views/shared-lists/progress'
import { readProgress } from '@/views/shared-lists/read-progress'

export interface ShownList {
  detail: SharedListDetail
  progress: SharedListProgressMap
}

/** A shared list, new at every return to its page: undefined until it is known, null after a failure. */
export function useSharedList(listId: string) {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const focused = useIsFocused()
  const [shown, setShown] = useState<ShownList | null>()
  const requests = useRef(0)
  /** As the server told it last. */
  const known = useRef<SharedListDetail>(undefined)

  const show = async (detail: SharedListDetail) => {
    const request = requests.current
    // Both come together: without the own records, linked works would seem to be none.
    const progress = await readProgress(database, uid, detail.progress)
    if (requests.current === request) setShown({ detail, progress })
  }
  const load = async (): Promise<void> => {
    requests.current += 1
    const request = requests.current
    const isLast = () => requests.current === request
    try {
      const answer = getSharedListDetail(listId)
      // What the user has done on another screen is seen before the server answers.
      if (known.current) await show(known.current)
      const { data } = await answer
      if (!isLast()) return
      known.current = data
      if (data) await show(data)
      else setShown(null)
    } catch (error) {
      console.warn('[shared list]:', error)
      if (isLast()) setShown(null)
    }
  }
  /** Shows a work linked to a record, or to none, before the server tells so. */
  const showLink = async (listItemId: string, userItemId?: string) => {
    if (!known.current) return
    const { progress, ...detail } = known.current
    const others = progress.filter((row) => row.listItemId !== listItemId || row.userId !== uid)
    // The record on this device says how far the user is.
    const state = { status: 0 as const, stime: '', etime: '', timeInfo: [] }
    const own = userItemId ? [{ listItemId, userId: uid, userItemId, ...state }] : []
    known.current = { ...detail, progress: [...others, ...own] }
    // An answer that is on its way does not know of it.
    requests.current += 1
    await show(known.current)
  }
  const begin = useEffectEvent(load)
  useEffect(() => {
    if (focused) void begin()
  }, [focused])
  /** A sync can change the user's own records while the list is looked at. */
  const follow = useEffectEvent(async (): Promise<void> => {
    if (!shown) return
    const { detail } = shown
    try {
      const progress = await readProgress(database, uid, detail.progress)
      setShown((now) => (now?.detail === detail ? { detail, progress } : now))
    } catch (error) {
      if (!database.closed) console.warn('[shared list]:', error)
    }
  })
  useEffect(() => {
    if (focused) return database.onChange(['user_items'], () => void follow())
  }, [database, focused])

  return { uid, shown, load, showLink }
}
