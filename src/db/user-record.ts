import type { Database } from './database'
import { StoreError } from './errors'

/** Who the database's user is; every query of a list asks for the rows of this owner. */
interface UserRecord {
  uid: string
  nickname: string
  avatar: string
  level?: number
  sync: boolean
}

const KEY = 'user'

const known = new WeakMap<Database, Promise<UserRecord | undefined>>()

/** Fails with code 401 when nobody is signed in. */
async function queryUserRecord(database: Database): Promise<UserRecord> {
  let reading = known.get(database)
  if (!reading) {
    reading = database.getValue<UserRecord>(KEY)
    known.set(database, reading)
    // A failed read must not count as "nobody".
    reading.catch(() => known.delete(database))
  }
  const user = await reading
  if (!user?.uid) throw new StoreError(401, 'UnAuthorized')
  return user
}

/** The uid alone, for the queries. */
export const ownerOf = async (database: Database): Promise<string> =>
  (await queryUserRecord(database)).uid

/** Keeps who is signed in; an empty uid means nobody. */
export async function setUserRecord(
  database: Database,
  { uid, nickname, avatar }: Pick<UserRecord, 'uid' | 'nickname' | 'avatar'>,
): Promise<void> {
  const user: UserRecord | undefined = uid ? { uid, nickname, avatar, sync: true } : undefined
  // At once, so that a query right after a change of users asks for the new one's rows.
  known.set(database, Promise.resolve(user))
  if (user) await database.setValue(KEY, user)
  else await database.removeValue(KEY)
}
