/*
 * Measures how fast Home comes up with its books as spines, and how long the page is blocked while
 * they scroll. Both measurements go through one helper, which stores the shelf view as the user's
 * setting, puts the screen on the shared stage and sets the view back when the work is over.
 */
import { COMMON } from '@/constants/common'
import type { Database } from '@/db/database'
import { HomeScreen } from '@/pages/home/HomeScreen'
import { store } from '@/state/store'
import { userSettingAtom } from '@/state/user-setting'
import { bareRead } from './bare'
import { longestTask, type Measurement } from './measure'
import { nextFrame, onStage } from './stage'

const SHELVES = '[data-testid="book-spines-shelves"]'
const SPINE = '[data-testid="book-spine"]'

/** Opens Home with its 2,000 books on shelves. */
async function atShelves(
  database: Database,
  work: (openingMs: number) => number | Promise<number>,
): Promise<number> {
  await store.set(userSettingAtom, { bookViewMode: 'shelves' })
  try {
    const isShown = () => document.querySelector(SPINE) !== null
    return await onStage(database, <HomeScreen />, isShown, work)
  } finally {
    // Runs also when the opening or the work throws, so that what is measured next finds Home in
    // its default view.
    await store.set(userSettingAtom, { bookViewMode: 'default' })
  }
}

const STRIDE = 300

const fling = (database: Database): Promise<number> =>
  atShelves(database, () =>
    longestTask(async () => {
      const list = document.querySelector(SHELVES)
      // The height is read anew at each step, so a list that grows while it scrolls is followed to
      // its end. The one pixel allows for a fractional scrollTop: with 800 of 10,000 pixels in
      // view, the loop ends at 9,199.
      while (list && list.scrollTop + list.clientHeight < list.scrollHeight - 1) {
        list.scrollBy(0, STRIDE)
        await nextFrame()
      }
    }),
  )

export const SHELF_MEASUREMENTS: Measurement[] = [
  {
    name: 'Shelves: first rows',
    run: (database) => atShelves(database, (openingMs) => openingMs),
    bare: (database) => bareRead(database, `type = ${COMMON.BOOK}`),
    most: 3,
  },
  { name: 'Shelves: longest task of a fling', run: fling, most: 100, runs: 3 },
]
