import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { RefreshState } from '@/kit/lists/refresh'
import { useDatabase } from '@/views/database-context'
import { findNotes, type OwnNote, PAGE_SIZE, type TimeRange, withWorks } from './note-query'

interface Found {
  notes: OwnNote[]
  state: RefreshState
}

/** The user's own notes, searched by a keyword and read page by page. */
export function useNoteSearch(range?: TimeRange) {
  const database = useDatabase()
  const [found, setFound] = useState<Found>({ notes: [], state: 'Refreshing' })
  const asked = useRef({ keyword: '', pages: 1 })
  const latest = useRef(0)
  const shown = useRef(0)

  const load = async () => {
    const question = asked.current
    latest.current += 1
    const request = latest.current
    try {
      const feeds = await findNotes(database, { ...question, range })
      const notes = await withWorks(database, feeds)
      // A newer one may be under way: during an import there always is.
      if (question !== asked.current || request < shown.current) return
      shown.current = request
      const isFull = notes.length === PAGE_SIZE * question.pages
      setFound({ notes, state: isFull ? 'CanLoadMore' : 'NoMoreData' })
    } catch (error) {
      // An older load's failure says nothing about what is asked for now.
      if (request === latest.current) setFound((before) => ({ ...before, state: 'Failure' }))
      console.warn('[own notes]:', error)
    }
  }
  const ask = (keyword: string, pages: number) => {
    asked.current = { keyword, pages }
    return load()
  }

  // What a sync or another screen changes shows in its place.
  const reload = useEffectEvent(() => void load())
  useEffect(() => database.onChange(['feeds', 'user_items'], () => reload()), [database])

  return {
    ...found,
    refresh: () => ask(asked.current.keyword, 1),
    loadMore: () => ask(asked.current.keyword, Math.floor(found.notes.length / PAGE_SIZE) + 1),
    /** Searches anew when the keyword is another one. */
    search(text: string) {
      const keyword = text.trim()
      if (keyword !== asked.current.keyword) void ask(keyword, 1)
    },
  }
}
