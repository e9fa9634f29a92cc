import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { useDatabase } from '@/components/database-context'
import { buildThumbQueryCondition } from '@/components/record-view/record-filter'
import type { UserItems } from '@/db/models/user-items'
import type { Row } from '@/db/schema'
import { userInfoAtom } from '@/state/user-info'
import { getModeByKey } from '@/utils/item-types'
import { type TabEntry, typeOfTab } from './head-tabs'

/** A change of any other column leaves the lists as they are. */
const WATCHED: (keyof Row<'user_items'>)[] = [
  'title',
  'subtitle',
  'author',
  'publisher',
  'translator',
  'custom_image',
  'time_info',
  'label_info',
  'thumb',
  'channel',
  'image',
  'extra',
  'info',
  'status',
]

/** The works of a tab's type and rating, live; null until they are known. */
export function useTabRecords(tab: TabEntry): UserItems[] | null {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const [records, setRecords] = useState<UserItems[] | null>(null)
  const type = typeOfTab(tab)
  const thumb = tab.filter?.thumb ?? -1
  useEffect(() => {
    if (!uid) return
    const stop = database
      .get('user_items')
      .query((query) => {
        const own = buildThumbQueryCondition(query.where('owner', '=', uid), thumb)
        return type === -1 ? own : own.where('type', '=', getModeByKey(type))
      })
      .observeWithColumns(WATCHED, setRecords)
    return () => {
      stop()
      setRecords(null)
    }
  }, [database, uid, type, thumb])
  return records
}
