import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import type { UserItems } from '@/db/models/user-items'
import type { Row } from '@/db/schema'
import type { TableQuery } from '@/db/sql-builder'
import { userInfoAtom } from '@/state/user-info'
import { getModeByKey } from '@/utils/item-types'
import { useDatabase } from '@/views/database-context'
import { readAhead } from '@/views/records/read-ahead'
import { buildThumbQueryCondition, FILTER_ALL } from '@/views/records/record-filter'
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

const HALF_A_YEAR_MS = 180 * 24 * 60 * 60_000

/** The list begins with these: what is not finished, and what was finished lately. */
const beginningOf = (query: TableQuery<'user_items'>): TableQuery<'user_items'> =>
  query.where((is) => is.or([is('etime', '=', 0), is('etime', '>', Date.now() - HALF_A_YEAR_MS)]))

interface TabRecords {
  records: readonly UserItems[]
  /** False while only the beginning of the list is there. */
  complete: boolean
}

const UNREAD: TabRecords = { records: [], complete: false }
const NOTHING: TabRecords = { records: [], complete: true }

/** The works of a tab's type and rating, live. */
export function useTabRecords(tab: TabEntry): TabRecords {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const [answer, setAnswer] = useState(UNREAD)
  const [failure, setFailure] = useState<unknown>(null)
  const type = typeOfTab(tab)
  const thumb = tab.filter?.thumb ?? FILTER_ALL

  useEffect(() => {
    if (!uid) return
    const items = database.get('user_items')
    const own = (query: TableQuery<'user_items'>) => {
      const rated = buildThumbQueryCondition(query.where('owner', '=', uid), thumb)
      return type === FILTER_ALL ? rated : rated.where('type', '=', getModeByKey(type))
    }
    let live = true
    let reports = 0
    const fail = (error: unknown) => {
      if (live) setFailure(error)
    }
    items
      .query((query) => beginningOf(own(query)))
      .fetch()
      .then((records) => {
        if (live && reports === 0) setAnswer({ records, complete: false })
      })
      .catch(fail)
    const take = async (records: readonly UserItems[]) => {
      reports += 1
      const report = reports
      if (report === 1) await readAhead(records)
      // A newer one may have come meanwhile.
      if (live && report === reports) setAnswer({ records, complete: true })
    }
    const stop = items.query(own).observeWithColumns(WATCHED, { next: take, error: fail })
    return () => {
      live = false
      stop()
      setAnswer(UNREAD)
    }
  }, [database, uid, type, thumb])

  // The nearest error screen tells the user.
  if (failure) throw failure
  return uid ? answer : NOTHING
}
