import { useAtom, useAtomValue } from 'jotai'
import { useEffect, useEffectEvent, useState } from 'react'
import { isOneOf } from '@/db/sql-builder'
import { newItemDataAtom } from '@/state/hand-over'
import { userInfoAtom } from '@/state/user-info'
import type { RankEntry } from '@/types/platform'
import { keptRecord } from '@/utils/collected-ranks'
import { useDatabase } from '@/views/database-context'

type Kept = ReadonlyMap<RankEntry, string>

const NONE: Kept = new Map()

/** The ids of the user's own records of a ranking's works, live; null until they are read. */
export function useKeptWorks(works: readonly RankEntry[]): Kept | null {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const [kept, setKept] = useState<Kept | null>(null)

  useEffect(() => {
    const ids = new Set(works.flatMap(({ originList }) => originList.map(({ id }) => id)))
    return database
      .get('user_items')
      .query((query) => query.where('owner', '=', uid).where(isOneOf('did', [...ids])))
      .observeWithColumns(['did', 'origin'], {
        next: (records) => {
          const own = records.map((record) => record.toPureData())
          const marks = works.flatMap((work): [RankEntry, string][] => {
            const record = keptRecord(work.originList, own)
            return record ? [[work, record.id]] : []
          })
          setKept(new Map(marks))
        },
        error: (error) => {
          // The ranking can be read without the marks.
          console.warn('[ranking]:', error)
          setKept((marks) => marks ?? NONE)
        },
      })
  }, [database, uid, works])

  const [added, setAdded] = useAtom(newItemDataAtom)
  const take = useEffectEvent((id: string, originId: string) => {
    const work = works.find((entry) => entry.id === originId)
    if (work) setKept((marks) => new Map(marks).set(work, id))
  })
  useEffect(() => {
    const { id, originId } = added
    if (!id || !originId) return
    take(id, String(originId))
    setAdded({})
  }, [added, setAdded])

  return kept
}
