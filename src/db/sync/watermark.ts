import type { Database } from '../database'

/** Holds the server's time of the owner's last pull. */
export const lastPulledAtKey = (owner: string): string => `user_${owner}_lastPulledAt`

/** 0 when there was none, or when a backup brought something else. */
export async function lastPulledAt(database: Database, owner: string): Promise<number> {
  const time = await database.getValue<unknown>(lastPulledAtKey(owner))
  return typeof time === 'number' && Number.isSafeInteger(time) && time > 0 ? time : 0
}
