import { useAtom } from 'jotai'
import { useEffect, useEffectEvent, useState } from 'react'
import type { ChangedIds } from '@/db/changes'
import type { Database } from '@/db/database'
import { findLocalItems } from '@/search/search-items'
import { newItemDataAtom } from '@/state/hand-over'
import { useDatabase } from '@/views/database-context'
import { type RowNews, recordOf, type SearchRow, upToDate } from './search-rows'

const NO_NEWS: RowNews = { taken: new Map(), changed: new Map() }

async function readRecords(
  database: Database,
  ids: readonly string[],
): Promise<RowNews['changed']> {
  const hits = new Map((await findLocalItems(database, ids)).map((hit) => [hit.id, hit]))
  return new Map(ids.map((id) => [id, hits.get(id) ?? null]))
}

/** The rows that were found, as the user's record has them now. */
export function useRowNews(found: readonly SearchRow[]) {
  const database = useDatabase()
  const [news, setNews] = useState(NO_NEWS)
  const learn = (changed: RowNews['changed'], taken: RowNews['taken'] = new Map()) =>
    setNews((now) => ({
      taken: new Map([...now.taken, ...taken]),
      changed: new Map([...now.changed, ...changed]),
    }))

  const [added, setAdded] = useAtom(newItemDataAtom)
  const take = useEffectEvent(async (id: string, originId: string | number = id) => {
    // The hit is taken also when its record cannot be read.
    const changed = await readRecords(database, [id]).catch(() => new Map())
    learn(changed, new Map([[originId, id]]))
  })
  useEffect(() => {
    const { id, originId } = added
    if (!id) return
    void take(id, originId)
    setAdded({})
  }, [added, setAdded])

  const follow = useEffectEvent(async (ids: ChangedIds) => {
    const shown = found.flatMap((row) => recordOf(row, news) ?? [])
    const touched = ids === 'all' ? shown : shown.filter((id) => ids.has(id))
    if (touched.length > 0) learn(await readRecords(database, touched))
  })
  useEffect(
    () =>
      database.onChange(['user_items'], (changes) => {
        follow(changes.get('user_items') ?? new Set()).catch((error: unknown) =>
          console.warn('[search rows]:', error),
        )
      }),
    [database],
  )

  return {
    rows: upToDate(found, news),
    /** Works were added since, found ones or others. */
    hasNew: news.taken.size > 0,
    forget: () => setNews(NO_NEWS),
  }
}
