import { useEffect, useState } from 'react'
import type { Database } from '@/db/database'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import type { Feed, UserItem } from '@/types/record'
import { useDatabase } from '@/views/database-context'
import { noteHtml } from '@/views/notes/note-content'
import { editableHtml } from './editable-html'

/** A work of the signed-in user; null when there is none of that id. */
export async function findOwnWork(database: Database, id: string): Promise<UserItem | null> {
  try {
    const item = (await database.get('user_items').find(id)).toPureData()
    return item.owner === store.get(userInfoAtom).uid ? item : null
  } catch {
    return null
  }
}

interface OpenedNote {
  note: Feed | null
  /** Its content as the editor takes it. */
  html: string
}

/**
 * The note to change, and the work that a note is about. Both are read once: a sync in the
 * meantime must not put the stored text in the place of what the user writes.
 */
export function useNote({ feedId, itemId }: { feedId?: string; itemId?: string }) {
  const database = useDatabase()
  const [{ note, html }, setNote] = useState<OpenedNote>({ note: null, html: '' })
  const [item, setItem] = useState<UserItem | null>(null)
  useEffect(() => {
    let live = true
    const load = async () => {
      const found = feedId ? (await database.get('feeds').find(feedId)).toPureData() : null
      const content = found ? await editableHtml(noteHtml(found.contentJSON), found.content) : ''
      const work = await findOwnWork(database, found?.item ?? itemId ?? '')
      if (!live) return
      setNote({ note: found, html: content })
      setItem((chosen) => chosen ?? work)
    }
    load().catch((error: unknown) => console.warn('[note]:', error))
    return () => {
      live = false
    }
  }, [database, feedId, itemId])
  return { note, html, item, setItem }
}
