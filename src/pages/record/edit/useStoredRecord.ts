import { useEffect, useState } from 'react'
import type { UserItems } from '@/db/models/user-items'
import type { Work } from '@/types/search'
import { useDatabase } from '@/views/database-context'

export type StoredRecord = Work & { id: string; did: string }

/** With title and origin as they are stored, where other plain forms may have words of the app. */
export const recordOf = (model: UserItems): StoredRecord => ({
  ...model.plainFields(),
  title: model.title,
  origin: model.origin,
})

/**
 * The record whose description is edited; undefined until it is read, null when it cannot be. Once
 * it is there, only changes of its own cover still reach the form.
 */
export function useStoredRecord(itemId: string) {
  const database = useDatabase()
  const [record, setRecord] = useState<StoredRecord | null>()
  const [attempt, setAttempt] = useState(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt asks anew
  useEffect(() => {
    const fail = () => setRecord((known) => known ?? null)
    return database
      .get('user_items')
      .query((query) => query.where('id', '=', itemId))
      .observeWithColumns(['custom_image'], {
        next: ([model]) => {
          if (!model) fail()
          else {
            setRecord((known) =>
              known ? { ...known, customImage: model.customImage } : recordOf(model),
            )
          }
        },
        error: fail,
      })
  }, [database, itemId, attempt])

  const retry = () => {
    setRecord(undefined)
    setAttempt(attempt + 1)
  }
  return { record, retry }
}
