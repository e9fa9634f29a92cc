/*
 * Measures syncing with a server: the pull of a whole record into an emptied store, and the round
 * trip of one changed work. Both wait for the same registered user, whose record is made locally
 * and synced once. What is timed is the last sync, after the store has been brought into the state
 * it should start from.
 */
import type { Database } from '@/db/database'
import { nmSync, setSyncTransport } from '@/db/sync'
import { emailLogin } from '@/services/account'
import { post } from '@/services/client'
import { bareInsert, emptyRecord } from './bare'
import { newRecord, workId } from './fixture'
import { duration, longestTask, type Measurement } from './measure'

const EMAIL = 'bench@example.com'

async function register(): Promise<string> {
  const answer = await post<{ token: string }>('email/code', { email: EMAIL })
  // The login code is read from a development address of the server, so these measurements need a
  // server that offers it.
  const outbox: { to: string; code: string }[] = await (await fetch('/dev/outbox?key=bench')).json()
  const code = outbox.find(({ to }) => to === EMAIL)?.code ?? ''
  const grant = await emailLogin(EMAIL, code, answer?.token ?? '')
  return grant.properties.id
}

async function sync(database: Database, owner: string): Promise<void> {
  // A failed sync comes back as a result and not as an exception. Without the throw it would count
  // as a very fast one.
  const result = await nmSync(database, owner)
  if (!result.success) throw result.error
}

const forget = async (database: Database): Promise<void> => {
  await emptyRecord(database)
  await database.raw('DELETE FROM key_values')
}

let user: Promise<string> | undefined

/** The user whose whole record lies on the server. */
export function userWithRecord(database: Database): Promise<string> {
  // The promise is kept, not the id, so that callers who come during the setup share one
  // registration. A failed setup is kept too, and later calls fail with it.
  user ??= (async () => {
    setSyncTransport({
      sync: (request, signal) => post('sync', request, { signal }),
      push: (request, signal) => post('push', request, { signal }),
    })
    const owner = await register()
    await forget(database)
    await newRecord(owner)(database)
    await sync(database, owner)
    return owner
  })()
  return user
}

async function firstPull(
  database: Database,
  measured: (work: () => Promise<void>) => Promise<number>,
): Promise<number> {
  const owner = await userWithRecord(database)
  // Emptying the store comes before the clock starts, so that its time is not counted.
  await forget(database)
  return measured(() => sync(database, owner))
}

async function syncOneChange(database: Database): Promise<number> {
  const owner = await userWithRecord(database)
  // This sync is not timed. It levels store and server first, so that the timed one has just the
  // new title to carry.
  await sync(database, owner)
  await database.write((writer) =>
    writer.update('user_items', workId(0), { title: `At ${performance.now()}` }),
  )
  return duration(() => sync(database, owner))
}

export const SYNC_MEASUREMENTS: Measurement[] = [
  {
    name: 'first pull of the record',
    run: (database) => firstPull(database, duration),
    bare: bareInsert,
    most: 4,
    runs: 5,
  },
  {
    name: 'longest task during it',
    run: (database) => firstPull(database, longestTask),
    most: 100,
    runs: 5,
  },
  { name: 'sync of one changed work', run: syncOneChange, most: 150 },
]
