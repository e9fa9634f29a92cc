import { initDataBase } from '@/db/init'
import { setUserRecord } from '@/db/user-record'
import { newRecord, OWNER } from './fixture'
import { type Figure, measure } from './measure'
import { MEASUREMENTS } from './measurements'

declare global {
  /** The script that started the page waits for it. */
  var benchFigures: Figure[] | undefined
}

/** The measurements run in a page without the app's screens. */
export async function runBench(): Promise<void> {
  const { database } = await initDataBase()
  await setUserRecord(database, { uid: OWNER, nickname: '', avatar: '' })
  await newRecord()(database)
  const figures: Figure[] = []
  const chosen = new URLSearchParams(location.search).getAll('only')
  for (const measurement of MEASUREMENTS) {
    if (chosen.length > 0 && !chosen.some((start) => measurement.name.startsWith(start))) continue
    // Says where a run stands, should it never end.
    console.info(`measuring ${measurement.name}`)
    // What the one before has left is not to be cleared away in this one's time.
    globalThis.gc?.()
    figures.push(await measure(database, measurement))
  }
  globalThis.benchFigures = figures
}
