import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { useDatabase } from '@/components/database-context'
import { buildThumbQueryCondition } from '@/components/record-view/record-filter'
import type { UserItems } from '@/db/models/user-items'
import type { Row } from '@/db/schema'
import { sectionItem } from '@/db/sections'
import type { TableQuery } from '@/db/sql-builder'
import { userInfoAtom } from '@/state/user-info'
import { getModeByKey } from '@/utils/item-types'
import { sleep } from '@/utils/timing'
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

const AT_ONCE = 250

/** Reads the works' columns in pieces, so that a long record does not hold up the screen. */
async function readAhead(records: readonly UserItems[]): Promise<void> {
  for (let start = 0; start < records.length; start += AT_ONCE) {
    for (const record of records.slice(start, start + AT_ONCE)) sectionItem(record)
    await sleep(0)
  }
}

/** The works of a tab's type and rating, live; null until some are known. */
export function useTabRecords(tab: TabEntry): readonly UserItems[] | null {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const [records, setRecords] = useState<readonly UserItems[] | null>(null)
  const type = typeOfTab(tab)
  const thumb = tab.filter?.thumb ?? -1

  useEffect(() => {
    if (!uid) return
    const items = database.get('user_items')
    const own = (query: TableQuery<'user_items'>) => {
      const rated = buildThumbQueryCondition(query.where('owner', '=', uid), thumb)
      return type === -1 ? rated : rated.where('type', '=', getModeByKey(type))
    }
    let live = true
    let answers = 0
    items
      .query((query) => beginningOf(own(query)))
      .fetch()
      .then((beginning) => {
        if (live && answers === 0 && beginning.length > 0) setRecords(beginning)
      })
      // The whole answer, which is asked for next, tells of it.
      .catch(() => {})
    const stop = items.query(own).observeWithColumns(WATCHED, async (whole) => {
      answers += 1
      const number = answers
      if (number === 1) await readAhead(whole)
      if (live && number === answers) setRecords(whole)
    })
    return () => {
      live = false
      stop()
      setRecords(null)
    }
  }, [database, uid, type, thumb])
  return records
}
