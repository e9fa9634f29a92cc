/*
 * Measures the Home screen: its first rows, the change to another type, a fast scroll through a
 * whole list, and how soon a finished work leaves its place. All runs open the screen through
 * atHome, which waits until a row is in sight. They then act through the page or the database and
 * compare what is in sight before and after.
 */
import { COMMON } from '@/constants/common'
import type { Database } from '@/db/database'
import { setUserItemTimeById } from '@/db/user-items'
import { HomeScreen } from '@/pages/home/HomeScreen'
import { bareRead } from './bare'
import { workId } from './fixture'
import { duration, longestTask, type Measurement } from './measure'
import { inSight, nextFrame, onStage, until } from './stage'

const LIST = '[data-testid="record-list"]'
const ROW = '[data-testid="home-list-item"]'

/** Opens Home, does something there and leaves it; the work is told how long the opening took. */
const atHome = (
  database: Database,
  work: (openingMs: number) => number | Promise<number>,
): Promise<number> => onStage(database, <HomeScreen />, () => inSight(ROW) !== null, work)

const switchType = (database: Database): Promise<number> =>
  atHome(database, () => {
    // The list itself is remembered and not its row, since the new type shows in another list
    // element.
    const before = inSight(ROW)?.closest(LIST)
    document.querySelector<HTMLElement>('[data-testid="head-tab-movie"]')?.click()
    return duration(() =>
      until(() => {
        const now = inSight(ROW)?.closest(LIST)
        // The loose comparison also covers undefined, which comes up while no row is in sight.
        return now != null && now !== before
      }),
    )
  })

const STRIDE = 400

/** Faster than a finger can, through every work of the type. */
const fling = (database: Database): Promise<number> =>
  atHome(database, () =>
    longestTask(async () => {
      const list = inSight(ROW)?.closest(LIST)
      // The height is read anew each time, as the list may grow while it scrolls. The one point of
      // slack is there because scrollTop can be a fraction and stop just short of the end.
      while (list && list.scrollTop + list.clientHeight < list.scrollHeight - 1) {
        list.scrollBy(0, STRIDE)
        await nextFrame()
      }
    }),
  )

/** From the write until the work has left its place on the screen. */
const finishWork = (database: Database): Promise<number> =>
  atHome(database, () => {
    const before = inSight(ROW)?.textContent ?? ''
    // Finds the id from the number in the title: "第 12 部" leads to workId(12). This holds only for
    // rows made by works().
    const id = workId(Number(/第 (\d+) 部/.exec(before)?.[1]))
    const now = new Date().toISOString()
    return duration(async () => {
      // The rounds are replaced by a single one that begins and ends now, which makes the work a
      // finished one.
      await setUserItemTimeById(database, id, () => [{ stime: now, etime: now }])
      // Done as soon as another work stands first in sight.
      await until(() => inSight(ROW)?.textContent !== before)
    })
  })

export const HOME_MEASUREMENTS: Measurement[] = [
  {
    name: 'Home: first rows',
    run: (database) => atHome(database, (openingMs) => openingMs),
    bare: (database) => bareRead(database, `type = ${COMMON.BOOK}`),
    most: 3,
  },
  { name: 'Home: another type', run: switchType, most: 150 },
  { name: 'Home: longest task of a fling', run: fling, most: 100, runs: 3 },
  { name: 'Home: a finished work moves', run: finishWork, most: 100 },
]
