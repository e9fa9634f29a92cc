import { registerRootComponent } from 'expo'
import { type ReactNode, useState } from 'react'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { DatabaseContext } from '@/components/database-context'
import { COMMON } from '@/constants/common'
import type { Database } from '@/db/database'
import { setUserItemTimeById } from '@/db/user-items'
import { HomeScreen } from '@/pages/home/HomeScreen'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { sleep } from '@/utils/timing'
import { bareRead } from './bare'
import { OWNER, workId } from './fixture'
import { duration, longestTask, type Measurement } from './measure'

const LIST = '[data-testid="record-list"]'
const ROW = '[data-testid="home-list-item"]'

let show: ((content: ReactNode) => void) | undefined

/** A page without anything, on which a screen can come anew for each run. */
function Stage() {
  const [content, setContent] = useState<ReactNode>(null)
  show = setContent
  return <SafeAreaProvider>{content}</SafeAreaProvider>
}

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

async function until(isSo: () => boolean): Promise<void> {
  while (!isSo()) await nextFrame()
}

/** The row in the middle of the screen, if it can be seen. */
const rowInSight = (): Element | null =>
  document.elementFromPoint(innerWidth / 2, innerHeight / 2)?.closest(ROW) ?? null

let opening: Promise<Database> | undefined

/** After the first rows the rest of the record is read. */
const SETTLE_MS = 600

/** Opens Home, does something there and leaves it; the work is told how long the opening took. */
async function atHome(
  database: Database,
  work: (openingMs: number) => number | Promise<number>,
): Promise<number> {
  if (!show) registerRootComponent(Stage)
  opening ??= Promise.resolve(database)
  await store.set(userInfoAtom, { uid: OWNER })
  await until(() => show !== undefined)
  const openingMs = await duration(async () => {
    show?.(
      <DatabaseContext value={opening ?? null}>
        <HomeScreen />
      </DatabaseContext>,
    )
    await until(() => rowInSight() !== null)
  })
  await sleep(SETTLE_MS)
  try {
    return await work(openingMs)
  } finally {
    show?.(null)
    await until(() => rowInSight() === null)
  }
}

const switchType = (database: Database): Promise<number> =>
  atHome(database, () => {
    const before = rowInSight()?.closest(LIST)
    document.querySelector<HTMLElement>('[data-testid="head-tab-movie"]')?.click()
    return duration(() =>
      until(() => {
        const now = rowInSight()?.closest(LIST)
        return now != null && now !== before
      }),
    )
  })

const STRIDE = 400

/** Faster than a finger can, through every work of the type. */
const fling = (database: Database): Promise<number> =>
  atHome(database, () =>
    longestTask(async () => {
      const list = rowInSight()?.closest(LIST)
      while (list && list.scrollTop + list.clientHeight < list.scrollHeight - 1) {
        list.scrollBy(0, STRIDE)
        await nextFrame()
      }
    }),
  )

/** From the write until the work has left its place on the screen. */
const finishWork = (database: Database): Promise<number> =>
  atHome(database, () => {
    const before = rowInSight()?.textContent ?? ''
    const id = workId(Number(/第 (\d+) 部/.exec(before)?.[1]))
    const now = new Date().toISOString()
    return duration(async () => {
      await setUserItemTimeById(database, { id }, [{ stime: now, etime: now }])
      await until(() => rowInSight()?.textContent !== before)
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
