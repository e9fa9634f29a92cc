import { useIsFocused } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Database } from '@/db/database'
import { endingWith } from '@/services/exchange'
import { getSharedListDetail, getSharedLists } from '@/services/shared-lists'
import { sharedListChangeAtom } from '@/state/hand-over'
import { sharedListsVersionAtom } from '@/state/shared-lists-version'
import { store } from '@/state/store'
import type { SharedListDetail, SharedListSummary } from '@/types/shared-list'
import { getMemberOverall, type MemberOverall } from '@/views/shared-lists/progress'
import { readProgress } from '@/views/shared-lists/read-progress'
import { useAnswer } from '@/views/useLive'

export interface ListRow extends SharedListSummary {
  /** How far the user is with it; missing until it is known. */
  overall?: MemberOverall
}

type Overalls = ReadonlyMap<string, MemberOverall>

async function readOveralls(
  database: Database,
  uid: string,
  details: readonly SharedListDetail[],
): Promise<Overalls> {
  const overalls = new Map<string, MemberOverall>()
  const read = async ({ list, items, progress }: SharedListDetail) =>
    overalls.set(list.id, getMemberOverall(items, await readProgress(database, uid, progress), uid))
  const readings = await Promise.allSettled(details.map(read))
  for (const reading of readings) {
    if (reading.status === 'rejected') console.warn('[shared list]:', reading.reason)
  }
  return overalls
}

const NONE: readonly SharedListDetail[] = []

/**
 * The lists that the user shares with others. Every return to the Community tab reads them anew, and so
 * does a change that ends only after it.
 */
export function useSharedLists() {
  const focused = useIsFocused()
  const version = useAtomValue(sharedListsVersionAtom)
  const [lists, setLists] = useState<readonly SharedListSummary[]>([])
  const [state, setState] = useState<'loading' | 'failed' | 'ready'>('loading')
  const [details, setDetails] = useState(NONE)
  // By the user's own record, as it changes while somebody looks.
  const { last: overalls } = useAnswer(
    ['user_items'],
    (database, uid) => readOveralls(database, uid, details),
    details,
    focused,
  )
  const running = useRef<AbortController>(null)

  const load = async () => {
    running.current?.abort()
    const turn = new AbortController()
    running.current = turn
    const ask = <T>(work: () => T): T => endingWith(turn.signal, work)
    // Whoever has no lists yet goes on reading so.
    setState((before) => (before === 'ready' ? before : 'loading'))
    const { data: found } = await ask(getSharedLists)
    if (turn.signal.aborted) return
    setLists(found ?? [])
    setState(found ? 'ready' : 'failed')
    if (!found) return
    const answers = await Promise.all(found.map(({ id }) => ask(() => getSharedListDetail(id))))
    // What was known of them has stayed until now.
    if (!turn.signal.aborted) setDetails(answers.flatMap(({ data }) => data ?? []))
  }

  /** What the user has done on the list's own page shows before the server tells so. */
  const takeChange = useEffectEvent(() => {
    const { id, form, members } = store.get(sharedListChangeAtom)
    const change = { ...form, ...(members && { memberCount: members.length }) }
    setLists((now) => now.map((list) => (list.id === id ? { ...list, ...change } : list)))
  })
  useEffect(() => store.sub(sharedListChangeAtom, () => takeChange()), [])

  const start = useEffectEvent(load)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the version only says when
  useEffect(() => {
    if (!focused) return
    void start()
    return () => running.current?.abort()
  }, [focused, version])

  const rows: ListRow[] = lists.map((list) => ({ ...list, overall: overalls?.get(list.id) }))
  return { rows, state, load }
}
