/*
 * Keeps a list of search rows in step with the local database without searching again. News
 * gathers in one state from two sources: a work handed over through newItemDataAtom, and change
 * events on user_items. Both read the affected records anew and merge them in, and upToDate lays
 * the result over the found rows.
 */
import { useAtom } from 'jotai'
import { useEffect, useEffectEvent, useState } from 'react'
import type { ChangedIds } from '@/db/changes'
import type { Database } from '@/db/database'
import { findLocalItems } from '@/search/search-items'
import { newItemDataAtom } from '@/state/hand-over'
import type { WorkIdentity } from '@/utils/same-work'
import { useDatabase } from '@/views/database-context'
import { type RowNews, recordOf, type SearchRow, upToDate } from './search-rows'

const NO_NEWS: RowNews = { taken: [], changed: new Map() }

async function readRecords(
  database: Database,
  ids: readonly string[],
): Promise<RowNews['changed']> {
  const hits = new Map((await findLocalItems(database, ids)).map((hit) => [hit.id, hit]))
  // An id without a hit maps to null instead of being left out, so a record that is gone counts as
  // news too.
  return new Map(ids.map((id) => [id, hits.get(database.presentId(id)) ?? null]))
}

/** The rows that were found, as the user's record has them now. */
export function useRowNews(found: readonly SearchRow[]) {
  const database = useDatabase()
  const [news, setNews] = useState(NO_NEWS)
  // Later entries win in the Map, so a fresh read replaces an older one of the same id. The
  // updater form keeps two reads that end close together from losing each other's result.
  const learn = (changed: RowNews['changed'], taken: RowNews['taken'] = []) =>
    setNews((now) => ({
      taken: [...taken, ...now.taken],
      changed: new Map([...now.changed, ...changed]),
    }))

  const [added, setAdded] = useAtom(newItemDataAtom)
  const take = useEffectEvent(async (id: string, work: WorkIdentity) => {
    // The hit is taken also when its record cannot be read.
    const changed = await readRecords(database, [id]).catch(() => new Map())
    learn(changed, [{ work, id }])
  })
  useEffect(() => {
    const { id, work } = added
    if (!id || !work) return
    void take(id, work)
    // Emptying the atom keeps one work from being taken twice; the effect then runs again and
    // returns at the check above.
    setAdded({})
  }, [added, setAdded])

  const follow = useEffectEvent(async (ids: ChangedIds) => {
    const shown = found.flatMap((row) => recordOf(row, news) ?? [])
    const touched = ids === 'all' ? shown : shown.filter((id) => ids.has(database.presentId(id)))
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
    hasNew: news.taken.length > 0,
    forget: () => setNews(NO_NEWS),
  }
}
