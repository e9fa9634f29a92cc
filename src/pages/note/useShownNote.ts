import { useAtomValue } from 'jotai'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Feeds } from '@/db/models/feeds'
import { getFeedById } from '@/services/feeds'
import { commentCountsAtom } from '@/state/community'
import { userInfoAtom } from '@/state/user-info'
import type { RootParams } from '@/types/routes'
import type { ServerFeed } from '@/types/server'
import { useDatabase } from '@/views/database-context'
import { addToCount, setCount } from './comment-count'
import { type NoteCopies, noteOf, workOf } from './shown-note'

interface LocalNote extends NonNullable<NoteCopies['local']> {
  /** It stays on the screen until that is left. */
  deleted?: boolean
}

/** The user's own note of that id, live; null when there is none, undefined until it is read. */
function useLocalNote(id: string): LocalNote | null | undefined {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const [local, setLocal] = useState<LocalNote | null>()
  useEffect(() => {
    let latest: Feeds | undefined
    const next = async (record: Feeds) => {
      latest = record
      const work = await record.getUserItem()
      if (latest !== record) return
      const own = { feed: record.toPureData(), item: work.toPureData?.() }
      setLocal(record.owner === uid ? own : null)
    }
    const error = () => setLocal((last) => (last ? { ...last, deleted: true } : null))
    const stop = database.get('feeds').findAndObserve(id, { next, error })
    return () => {
      latest = undefined
      stop()
    }
  }, [database, id, uid])
  return local
}

/** A note from wherever it can be had: the one who opened it, the record and the server. */
export function useShownNote(opened: RootParams['Feed']) {
  const { id } = opened.feed
  const local = useLocalNote(id)
  /** Null when the server does not give it. */
  const [server, setServer] = useState<ServerFeed | null>()
  /** How many comments the user has sent here, less those deleted. */
  const written = useRef(0)

  const load = async () => {
    setServer(undefined)
    const before = written.current
    const answer = await getFeedById(id)
    // What was sent or deleted meanwhile is not in the answer.
    if (answer) setCount(id, answer.comments_count + written.current - before)
    setServer(answer)
  }
  const loadFirst = useEffectEvent(load)
  useEffect(() => {
    void loadFirst()
  }, [])

  const copies: NoteCopies = {
    opened,
    local: local ?? undefined,
    // An own note has perhaps changed since the server learnt of it.
    server: (local !== undefined && server) || undefined,
  }
  const note = noteOf(copies)
  const comments = useAtomValue(commentCountsAtom)[id] ?? note?.comments_count ?? 0
  return {
    note,
    work: workOf(copies),
    /** The user can change it. */
    isOwn: !!local && !local.deleted,
    failed: server === null && local !== undefined,
    reload: load,
    comments,
    countComments: (more: number) => {
      written.current += more
      addToCount(id, more, note?.comments_count)
    },
  }
}
