import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { HeadTabFilter } from '@/types/head-tab'
import type { UserItem } from '@/types/record'
import { useDatabase } from '@/views/database-context'
import { findFiltered, findPage, matchesText, PAGE_ROWS } from './own-works'

const TYPING_MS = 500

interface Found {
  rows: readonly UserItem[]
  /** What the filter lets through beyond the rows. */
  held: readonly UserItem[]
  /** The text that the rows were found for; null before the first answer. */
  text: string | null
}

/** The works to pick from, page by page. A text narrows the rows at once and is then looked up. */
export function useOwnWorks(text: string, filter: HeadTabFilter | null) {
  const database = useDatabase()
  const [found, setFound] = useState<Found>({ rows: [], held: [], text: null })
  /** Grows with every new question: only the latest is answered. */
  const generation = useRef(0)
  const nextPage = useRef(0)
  const ended = useRef(false)
  const underWay = useRef(false)

  const fetchList = async () => {
    if (underWay.current || ended.current) return
    underWay.current = true
    const asked = generation.current
    const page = nextPage.current
    try {
      const works = filter
        ? await findFiltered(database, text, filter)
        : await findPage(database, text, page)
      if (generation.current !== asked) return
      nextPage.current = page + 1
      ended.current = works.length < PAGE_ROWS
      const rows = works.slice(0, PAGE_ROWS)
      const held = works.slice(PAGE_ROWS)
      setFound((last) => ({ rows: page === 0 ? rows : [...last.rows, ...rows], held, text }))
    } catch (error) {
      console.warn('[own works]:', error)
    } finally {
      if (generation.current === asked) underWay.current = false
    }
  }

  const resetAndFetch = useEffectEvent(() => {
    generation.current += 1
    underWay.current = false
    ended.current = false
    nextPage.current = 0
    void fetchList()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: another filter asks anew
  useEffect(() => resetAndFetch(), [filter, database])

  const typed = useRef(text)
  useEffect(() => {
    if (typed.current === text) return
    typed.current = text
    const timer = setTimeout(() => resetAndFetch(), TYPING_MS)
    return () => clearTimeout(timer)
  }, [text])

  const settled = found.text === text
  return {
    rows: settled ? found.rows : found.rows.filter((work) => matchesText(work, text)),
    /** False while the database may still know more than the rows. */
    settled,
    hasMore: found.held.length > 0,
    loadMore: () => {
      if (!settled) return
      if (!filter) void fetchList()
      else if (found.held.length > 0) {
        setFound(({ rows, held }) => ({
          rows: [...rows, ...held.slice(0, PAGE_ROWS)],
          held: held.slice(PAGE_ROWS),
          text,
        }))
      }
    },
  }
}
