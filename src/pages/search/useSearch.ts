import { useAtomValue } from 'jotai'
import { useEffect, useRef, useState } from 'react'
import type { RefreshState } from '@/kit/lists/refresh'
import { searchItem } from '@/search/search-items'
import { searchUsers } from '@/services/search-users'
import { userSettingAtom } from '@/state/user-setting'
import type { ItemType } from '@/types/item'
import type { SearchHit } from '@/types/search'
import { useDatabase } from '@/views/database-context'
import { type SearchMode, USERS } from './search-mode'
import { extendRows, type Missing, missingIn, type SearchRow } from './search-rows'
import { chosenSources } from './source-choice'
import { useRowNews } from './useRowNews'

const USERS_PAGE = 15
/** Fewer works than this are the last ones. */
const FULL_PAGE = 10
/** So long all sources are waited for; then what there is shows. */
const PATIENCE_MS = 1500

interface Results {
  rows: readonly SearchRow[]
  listState: RefreshState
  /** The first page is not complete yet. */
  loading: boolean
  /** The sources that take long. */
  waiting: readonly string[]
  /** What the last search did not bring. */
  missing: Missing | null
}

const NOTHING: Results = {
  rows: [],
  listState: 'Idle',
  loading: false,
  waiting: [],
  missing: null,
}

/** What is searched for; its later pages belong to it, whatever is typed meanwhile. */
interface Question {
  words: string
  mode: SearchMode
  nextPage: number
  /** The user is at the rows, which keep their places from then on. */
  isRead: boolean
  /** Ends what is still asked for it. */
  stopper: AbortController
}

/** Searches the record, the catalogues or the users. Only the latest question is answered. */
export function useSearch() {
  const database = useDatabase()
  const sources = chosenSources(useAtomValue(userSettingAtom).searchOrigin)
  const [results, setResults] = useState(NOTHING)
  const current = useRef<Question | null>(null)

  const { rows, hasNew, forget } = useRowNews(results.rows)
  const missingNow = (): Missing | null => {
    if (rows.length > 0) return results.missing
    // Nobody is told that there is nothing who has just added a work.
    if (hasNew) return null
    // The only row may have been a record that is deleted by now.
    return results.missing === 'outside' ? 'all' : results.missing
  }

  const findWorks = async (question: Question, mode: ItemType) => {
    const { words, nextPage: page } = question
    let found: SearchHit[] = []
    let waiting: readonly string[] = []
    let late = false
    const showSome = () => {
      const shown = late ? found : found.filter(({ origin }) => origin === 'local')
      if (current.current !== question || page > 1 || shown.length === 0) return
      setResults(({ rows }) => ({
        ...NOTHING,
        rows: extendRows(rows, shown),
        loading: true,
        waiting: late ? waiting : [],
      }))
    }
    const timer = setTimeout(() => {
      late = true
      showSome()
    }, PATIENCE_MS)
    const all = await searchItem(database, words, mode, page, sources, {
      signal: question.stopper.signal,
      onProgress: (hits, sourcesLeft) => {
        found = hits
        waiting = sourcesLeft
        if (waiting.length > 0) showSome()
      },
    })
    clearTimeout(timer)
    return all
  }

  const loadPage = async (question: Question) => {
    const { words, mode, nextPage: page } = question
    const found: readonly SearchRow[] =
      mode === USERS
        ? ((await searchUsers(words, page, USERS_PAGE)) ?? [])
        : await findWorks(question, mode)
    if (current.current !== question) return
    question.nextPage = page + 1
    const more = mode === USERS ? found.length === USERS_PAGE : found.length >= FULL_PAGE
    const sorted = page === 1 && !question.isRead
    setResults(({ rows, missing }) => ({
      ...NOTHING,
      rows: extendRows(sorted ? [] : rows, found),
      listState: more ? 'CanLoadMore' : 'NoMoreData',
      missing: page === 1 ? missingIn(found, mode, sources) : missing,
    }))
  }

  useEffect(() => () => current.current?.stopper.abort(), [])

  const clear = () => {
    current.current?.stopper.abort()
    current.current = null
    forget()
    setResults(NOTHING)
  }

  return {
    ...results,
    rows,
    missing: missingNow(),
    clear,
    keepPlaces: () => {
      if (current.current) current.current.isRead = true
    },
    search: async (text: string, mode: SearchMode) => {
      clear()
      const words = text.trim()
      if (words === '') return
      const stopper = new AbortController()
      const question = { words, mode, nextPage: 1, isRead: false, stopper }
      current.current = question
      setResults({ ...NOTHING, loading: true })
      await loadPage(question)
    },
    loadMore: async () => {
      // The first page comes by itself.
      if (current.current && current.current.nextPage > 1) await loadPage(current.current)
    },
  }
}
