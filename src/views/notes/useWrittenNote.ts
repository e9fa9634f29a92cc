import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { userInfoAtom } from '@/state/user-info'
import type { ServerFeed } from '@/types/server'
import { useDatabase } from '@/views/database-context'

type Written = Pick<ServerFeed, 'id' | 'content' | 'feedType' | 'labelInfo'>

/**
 * A note from a list of the server's. An own one is as the user has written it last: the server learns
 * of that with the next sync.
 */
export function useWrittenNote(note: ServerFeed): ServerFeed {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const [written, setWritten] = useState<Written | null>(null)
  const { id, owner } = note
  useEffect(() => {
    if (owner !== uid) return
    return database.get('feeds').findAndObserve(id, {
      next: ({ content, feedType, labelInfo }) => setWritten({ id, content, feedType, labelInfo }),
      error: () => setWritten(null),
    })
  }, [database, id, owner, uid])
  return written?.id === id ? { ...note, ...written } : note
}
