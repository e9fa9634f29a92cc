import type { Database } from './database'
import { StoreError } from './errors'

/** Who the database's user is; every query of a list asks for the rows of this owner. */
export interface UserRecord {
  uid: string
  nickname: string
  avatar: string
  level?: number
  sync: boolean
}

const KEY = 'user'

/** Fails with code 401 when nobody is signed in. */
async function queryUserRecord(database: Database): Promise<UserRecord> {
  if (database.user === undefined) {
    const stored = await database.getValue<UserRecord>(KEY)
    // Somebody may have signed in meanwhile.
    if (database.user === undefined) database.user = stored ?? null
  }
  if (!database.user?.uid) throw new StoreError(401, 'UnAuthorized')
  return database.user
}

/** The uid alone, for the queries. */
export const ownerOf = async (database: Database): Promise<string> =>
  (await queryUserRecord(database)).uid

/** Keeps who is signed in; an empty uid means nobody. */
export async function setUserRecord(
  database: Database,
  { uid, nickname, avatar }: Pick<UserRecord, 'uid' | 'nickname' | 'avatar'>,
): Promise<void> {
  const user: UserRecord | null = uid ? { uid, nickname, avatar, sync: true } : null
  // At once, so that a query right after a change of users asks for the new one's rows.
  database.user = user
  if (user) await database.setValue(KEY, user)
  else await database.removeValue(KEY)
}
