import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { RefreshState } from '@/kit/lists/refresh'
import { useDatabase } from '@/views/database-context'
import { findNotes, type OwnNote, PAGE_SIZE, type TimeRange, withWorks } from './note-query'

interface Found {
  notes: OwnNote[]
  pages: number
  state: RefreshState
}

/** The user's own notes, searched by a keyword and read page by page. */
export function useNoteSearch(range?: TimeRange) {
  const database = useDatabase()
  const [found, setFound] = useState<Found>({ notes: [], pages: 0, state: 'Refreshing' })
  const keyword = useRef('')
  const latest = useRef(0)

  const load = async (pages: number) => {
    const request = ++latest.current
    try {
      const feeds = await findNotes(database, { keyword: keyword.current, range, pages })
      const notes = await withWorks(database, feeds)
      if (request !== latest.current) return
      const state = notes.length === PAGE_SIZE * pages ? 'CanLoadMore' : 'NoMoreData'
      setFound({ notes, pages, state })
    } catch (error) {
      // An older load's failure says nothing about what is asked for now.
      if (request === latest.current) setFound((before) => ({ ...before, state: 'Failure' }))
      console.warn('[own notes]:', error)
    }
  }

  // What a sync or another screen changes shows in its place.
  const reload = useEffectEvent(() => void load(Math.max(found.pages, 1)))
  useEffect(() => database.onChange(['feeds'], () => reload()), [database])

  // Nobody waits for a load that ends after the screen is gone.
  const drop = useEffectEvent(() => {
    latest.current++
  })
  useEffect(() => () => drop(), [])

  return {
    ...found,
    refresh: () => load(1),
    loadMore: () => load(found.pages + 1),
    /** Searches anew when the keyword is another one. */
    search(text: string) {
      if (text.trim() === keyword.current) return
      keyword.current = text.trim()
      void load(1)
    },
  }
}
