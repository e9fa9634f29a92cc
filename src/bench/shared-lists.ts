/*
 * Measures how long it takes to work out the user's progress in 20 shared lists of 100 works. The
 * lists are made through the service once and kept in a promise for the later runs; what is timed
 * is reading the progress from the database and summing it up.
 */
import type { Database } from '@/db/database'
import { createSharedList, getSharedListDetail, saveSharedListItems } from '@/services/shared-lists'
import type { SharedListDetail } from '@/types/shared-list'
import { getMemberOverall } from '@/views/shared-lists/progress'
import { readProgress } from '@/views/shared-lists/read-progress'
import { bareRead } from './bare'
import { workId } from './fixture'
import { duration, type Measurement } from './measure'
import { userWithRecord } from './sync'

const LISTS = 20
const WORKS = 100

/**
 * Takes every third work from a start of its own: list 2 has 1000, 1003 and so on to 1297. Starts
 * are 500 apart, so no two lists share a work.
 */
async function makeList(number: number): Promise<SharedListDetail> {
  const list = await createSharedList({ title: `榜单 ${number}` })
  const id = list.data?.id ?? ''
  const works = Array.from({ length: WORKS }, (_, i) => ({
    userItemId: workId(number * 5 * WORKS + i * 3),
  }))
  await saveSharedListItems(id, works)
  const { data } = await getSharedListDetail(id)
  // A shorter list would make the measurement look faster than it is.
  if (data?.progress.length !== WORKS) throw new Error('the server has not taken the list')
  return data
}

let lists: Promise<SharedListDetail[]> | undefined

/** From the server's answers to the user's own progress. */
async function progressOfLists(database: Database): Promise<number> {
  const uid = await userWithRecord(database)
  lists ??= Promise.all(Array.from({ length: LISTS }, (_, number) => makeList(number)))
  const details = await lists
  return duration(() =>
    Promise.all(
      details.map(async ({ items, progress }) => {
        const overall = getMemberOverall(items, await readProgress(database, uid, progress), uid)
        // Nothing done would mean that the list's works were not matched with the record, and the
        // time would be worth nothing.
        if (overall.done === 0) throw new Error('the progress is wrong')
      }),
    ),
  )
}

export const SHARED_LIST_MEASUREMENTS: Measurement[] = [
  { name: 'progress of 20 shared lists', run: progressOfLists, bare: bareRead, most: 0.5 },
]
