/*
 * Maps the entries of a ranking to the ids of the user's own records of them. A live query on the
 * database replaces the whole map at each change, while a record just handed over through
 * `newItemDataAtom` is added to the map singly, without waiting for the query.
 */
import { useAtom, useAtomValue } from 'jotai'
import { useEffect, useEffectEvent, useState } from 'react'
import { IDENTITY, isNumbered } from '@/db/own-records'
import { newItemDataAtom } from '@/state/hand-over'
import { userInfoAtom } from '@/state/user-info'
import type { RankEntry } from '@/types/platform'
import { finderAmong, isSameWork, numbersOf, type WorkIdentity } from '@/utils/same-work'
import { useDatabase } from '@/views/database-context'
import { previewOf } from './preview-of'

type Kept = ReadonlyMap<RankEntry, string>

const NONE: Kept = new Map()

/** The ids of the user's own records of a ranking's works, live; null until they are read. */
export function useKeptWorks(works: readonly RankEntry[]): Kept | null {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const [kept, setKept] = useState<Kept | null>(null)

  useEffect(() => {
    // One work may be numbered in several catalogues, so the numbers of all are gathered, each
    // once, to narrow the query.
    const ids = new Set(works.flatMap(({ originList }) => originList.map(({ id }) => id)))
    return database
      .get('user_items')
      .query((query) => query.where('owner', '=', uid).where(isNumbered([...ids])))
      .observeWithColumns(IDENTITY, {
        next: (records) => {
          const findOwn = finderAmong(records)
          const marks = works.flatMap((work): [RankEntry, string][] => {
            // The query asks for numbers of the whole ranking at once; which record belongs to
            // which entry is settled only here.
            const record = findOwn(...numbersOf(work))
            return record ? [[work, record.id]] : []
          })
          setKept(new Map(marks))
        },
        error: (error) => {
          // The ranking can be read without the marks.
          console.warn('[ranking]:', error)
          // An empty map ends the waiting if nothing was read yet; marks already there stay.
          setKept((marks) => marks ?? NONE)
        },
      })
  }, [database, uid, works])

  const [added, setAdded] = useAtom(newItemDataAtom)
  const take = useEffectEvent((id: string, work: WorkIdentity) => {
    // The new record was made from the preview, so the entry is compared in that same form.
    const taken = works.find((entry) => isSameWork(previewOf(entry), work))
    // A copy, since React would not notice a change within the same map; before the first reading
    // `new Map(null)` is simply empty.
    if (taken) setKept((marks) => new Map(marks).set(taken, id))
  })
  useEffect(() => {
    const { id, work } = added
    if (!id || !work) return
    take(id, work)
    // Emptied once taken, so it is not added again; the effect then runs once more and returns at
    // the check above.
    setAdded({})
  }, [added, setAdded])

  return kept
}
