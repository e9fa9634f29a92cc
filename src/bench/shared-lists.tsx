/*
 * Measures shared lists in two ways: drawing the page of one list with 500 works and as many
 * members as are allowed, and working out the user's progress in 20 lists of 100 works. The long
 * list is made up in memory and goes straight to the page. The 20 are created through the service,
 * read back once and kept for the later runs.
 */
import { COMMON } from '@/constants/common'
import type { Database } from '@/db/database'
import { ListPage } from '@/pages/shared-list/ListPage'
import { createSharedList, getSharedListDetail } from '@/services/shared-lists'
import {
  MAX_SHARED_LIST_MEMBERS,
  SHARED_LIST_ROLE_VIEWER,
  type SharedListDetail,
  type SharedListMember,
} from '@/types/shared-list'
import { getMemberOverall, type SharedListProgressMap } from '@/views/shared-lists/progress'
import { readProgress } from '@/views/shared-lists/read-progress'
import { bareRead } from './bare'
import { workId } from './fixture'
import { duration, longestTask, type Measurement } from './measure'
import { inSight, onStage } from './stage'
import { userWithRecord } from './sync'

const LISTS = 20
const WORKS = 100

/**
 * The works go along with the creation. List 3 gets 1500, 1503 and so on to 1797; as starts are
 * 500 apart, the lists have no work in common.
 */
async function makeList(number: number): Promise<SharedListDetail> {
  const works = Array.from({ length: WORKS }, (_, i) => ({
    userItemId: workId(number * 5 * WORKS + i * 3),
  }))
  const list = await createSharedList({ title: `榜单 ${number}` }, works)
  const { data } = await getSharedListDetail(list.data?.id ?? '')
  // The detail is read back to make sure that all 100 works arrived, as fewer would flatter the
  // time.
  if (data?.progress.length !== WORKS) throw new Error('the server has not taken the list')
  return data
}

let lists: Promise<SharedListDetail[]> | undefined

/** From the server's answers to the user's own progress. */
async function progressOfLists(database: Database): Promise<number> {
  const uid = await userWithRecord(database)
  // Set on the first run; later runs await the same promise, so the server is asked once for the
  // 20 lists.
  lists ??= Promise.all(Array.from({ length: LISTS }, (_, number) => makeList(number)))
  const details = await lists
  // The clock starts with the details at hand, so neither the server nor the user's setup is in
  // the figure. The lists are worked through concurrently.
  return duration(() =>
    Promise.all(
      details.map(async ({ items, progress }) => {
        const overall = getMemberOverall(items, await readProgress(database, uid, progress), uid)
        // Guards against a fast but empty result, as when no work of the list is found in the
        // record.
        if (overall.done === 0) throw new Error('the progress is wrong')
      }),
    ),
  )
}

const LONG = 500
const ROW = '[data-testid="shared-list-work"]'
const stime = '2026-01-05T04:00:00.000Z'
const nothing = () => {}

/** A list as long as lists get, in which everybody is at another place of each work. */
function longList() {
  const members = Array.from(
    { length: MAX_SHARED_LIST_MEMBERS },
    (_, n): SharedListMember => ({
      userId: `user${n}`,
      nickname: `成员 ${n}`,
      avatar: '',
      role: SHARED_LIST_ROLE_VIEWER,
      deactivated: false,
    }),
  )
  const items = Array.from({ length: LONG }, (_, n) => ({
    id: `item${n}`,
    did: '',
    origin: '',
    image: '',
    title: `漫长的季节 第 ${n} 部`,
    type: COMMON.MOVIE,
    info: { pubdate: '2023-04-22' },
  }))
  // Keyed by the item's id and then by the member's, so each pair of work and member has an entry.
  const progress: SharedListProgressMap = {}
  for (const [n, { id }] of items.entries()) {
    progress[id] = Object.fromEntries(
      members.map(({ userId }, m) => {
        // Steps run from 1 to 11 of 12 and shift with both work and member: n = 10 and m = 3 give
        // 13 % 11 + 1 = 3.
        const timeInfo = [{ total: 12, stepInfo: [{ step: ((n + m) % 11) + 1, time: stime }] }]
        // An empty `etime` leaves the work unfinished. It is filled where n + m divides by 3, so 0
        // + 0 is finished and 10 + 3 is not.
        return [userId, { stime, etime: (n + m) % 3 ? '' : stime, timeInfo }]
      }),
    )
  }
  const form = { title: '漫长的榜单', description: '', cover: '', visibility: 0 } as const
  const list = { ...form, id: 'long', owner: 'user0', inviteCode: '', inviteExpireAt: '' }
  // The page gets the progress as the map beside the detail, so the detail's own list stays empty.
  return { detail: { list, items, members, progress: [] }, progress }
}

const drawLongList = (database: Database): Promise<number> => {
  // The list is built here, before the measured work begins, so making its entries is not part of
  // the longest task.
  const page = (
    <ListPage
      shown={longList()}
      uid="user1"
      type="all"
      onType={nothing}
      actions={null}
      canManage={false}
      onRefresh={nothing}
      onMembers={nothing}
      onOpen={nothing}
      onState={nothing}
    />
  )
  // The staging itself is the work: the measure spans from mounting until the first row is in
  // sight. The 0 that the stage's last callback returns is not used.
  return longestTask(() =>
    onStage(
      database,
      page,
      () => inSight(ROW) !== null,
      () => 0,
    ),
  )
}

export const SHARED_LIST_MEASUREMENTS: Measurement[] = [
  { name: 'Shared list: longest task of 500 works', run: drawLongList, most: 50 },
  { name: 'progress of 20 shared lists', run: progressOfLists, bare: bareRead, most: 0.5 },
]
