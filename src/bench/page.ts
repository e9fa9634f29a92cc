import { initDataBase } from '@/db/init'
import { setUserRecord } from '@/db/user-record'
import { NOTES, notes, OWNER, WORKS, works } from './fixture'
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
  await database.write(async (writer) => {
    await writer.insert('user_items', works(WORKS))
    await writer.insert('feeds', notes(NOTES))
  })
  const figures: Figure[] = []
  for (const measurement of MEASUREMENTS) figures.push(await measure(database, measurement))
  globalThis.benchFigures = figures
}
