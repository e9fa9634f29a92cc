/*
 * Counts the uses of a user's labels on mounting and again after each change of the two watched
 * tables. Counts can overlap, so each takes a number and only the latest may set the state; a slow
 * early one cannot replace a newer.
 */
import { useEffect, useState } from 'react'
import { useDatabase } from '@/components/database-context'
import { type LabelUses, readLabelUses } from '@/db/label-uses'

/** What carries each of the user's labels, live; undefined until it is counted. */
export function useLabelUses(uid: string): ReadonlyMap<string, LabelUses> | undefined {
  const database = useDatabase()
  const [uses, setUses] = useState<ReadonlyMap<string, LabelUses>>()
  useEffect(() => {
    let newest = 0
    const count = () => {
      newest += 1
      const asked = newest
      readLabelUses(database, uid).then(
        (counted) => {
          if (asked === newest) setUses(counted)
        },
        (error: unknown) => {
          if (asked === newest && !database.closed) console.error('[label counts]:', error)
        },
      )
    }
    count()
    const stop = database.onChange(['user_items', 'feeds'], count)
    return () => {
      // No count has this number, so those still running are ignored.
      newest = -1
      stop()
    }
  }, [database, uid])
  return uses
}
