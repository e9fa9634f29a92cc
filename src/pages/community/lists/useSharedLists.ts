import { useIsFocused } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Database } from '@/db/database'
import { endingWith } from '@/services/exchange'
import { getSharedListDetail, getSharedLists } from '@/services/shared-lists'
import { userInfoAtom } from '@/state/user-info'
import type { SharedListSummary } from '@/types/shared-list'
import { useDatabase } from '@/views/database-context'
import { getMemberOverall, type MemberOverall } from '@/views/shared-lists/progress'
import { readProgress } from '@/views/shared-lists/read-progress'

export interface ListRow extends SharedListSummary {
  /** How far the user is with it; missing until it is known. */
  overall?: MemberOverall
}

async function overallOf(
  database: Database,
  uid: string,
  listId: string,
  signal: AbortSignal,
): Promise<MemberOverall | undefined> {
  const { data } = await endingWith(signal, () => getSharedListDetail(listId))
  if (!data || signal.aborted) return undefined
  try {
    return getMemberOverall(data.items, await readProgress(database, uid, data.progress), uid)
  } catch (error) {
    console.warn('[shared list]:', error)
    return undefined
  }
}

/** The lists that the user shares with others. Every return to the Community tab reads them anew. */
export function useSharedLists() {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const focused = useIsFocused()
  const [rows, setRows] = useState<readonly ListRow[]>([])
  const [state, setState] = useState<'loading' | 'failed' | 'ready'>('loading')
  const running = useRef<AbortController>(null)

  const load = async () => {
    running.current?.abort()
    const turn = new AbortController()
    running.current = turn
    const { signal } = turn
    setState('loading')
    const { data: lists } = await endingWith(signal, getSharedLists)
    if (signal.aborted) return
    // What was known of them stays until it is read again.
    setRows((before) =>
      (lists ?? []).map((list) => ({
        ...list,
        overall: before.find(({ id }) => id === list.id)?.overall,
      })),
    )
    setState(lists ? 'ready' : 'failed')
    if (!lists) return
    const read = await Promise.all(
      lists.map(async (list) => ({
        ...list,
        overall: await overallOf(database, uid, list.id, signal),
      })),
    )
    if (!signal.aborted) setRows(read)
  }

  const start = useEffectEvent(load)
  // biome-ignore lint/correctness/useExhaustiveDependencies: another database has other records
  useEffect(() => {
    if (!focused) return
    void start()
    return () => running.current?.abort()
  }, [focused, database, uid])

  return { rows, state, load }
}
