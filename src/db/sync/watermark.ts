import type { Database } from '../database'
import { isNamed, ownerKey } from '../key-values'
import type { Writer } from '../writer'

/** Holds the server's time of the owner's last pull. */
export const lastPulledAtKey = (owner: string): string => ownerKey(owner, 'lastPulledAt')

/** From this time of the device on nothing comes from the last backup; until a pull has ended well. */
export const restoredAtKey = (owner: string): string => ownerKey(owner, 'restoredAt')

/** Set while every column up to that time is here. */
export const completeKey = (owner: string): string => ownerKey(owner, 'pulledAllColumns')

/** The next pull starts from nothing, also when a backup brings the watermark back. */
export const FORGET_COMPLETE_PULLS = `DELETE FROM key_values WHERE ${isNamed('pulledAllColumns')}`

/** 0 when there was none, or when a backup brought something else. */
export async function lastPulledAt(database: Database, owner: string): Promise<number> {
  const time = await database.getValue<unknown>(lastPulledAtKey(owner))
  return typeof time === 'number' && Number.isSafeInteger(time) && time > 0 ? time : 0
}

export const hasAllColumns = async (database: Database, owner: string): Promise<boolean> =>
  (await database.getValue(completeKey(owner))) === true

export async function setPulledAt(writer: Writer, owner: string, time: number): Promise<void> {
  await writer.setValue(lastPulledAtKey(owner), time)
  await writer.setValue(completeKey(owner), true)
}
