import { COMMON } from '@/constants/common'
import { getChaseRecomputedAt, touchChaseCache } from '@/state/chase-cache'
import type { ChaseRecord, TimeInfoRound, UserItemExtra } from '@/types/record'
import { crossedChaseBoundary, positive } from '@/utils/chase/days'
import {
  applyChaseToTimeInfo,
  getChase,
  getItemTotal,
  isChaseActive,
  openChaseTimeInfo,
} from '@/utils/chase/tracking'
import { getRecordTimeInfo } from '@/utils/rounds'
import { isoText, readObject } from './columns'
import type { Database } from './database'
import { readRounds } from './entries'
import type { Row } from './schema'
import { contains } from './sql-builder'
import { ownerOf } from './user-record'

/** A record without rounds has one implied by its dates, which must outlast the first one written. */
function roundsOf({ time_info, stime, etime }: Row<'user_items'>): TimeInfoRound[] {
  const timeInfo = readRounds(time_info)
  if (timeInfo.length === 0 && !stime && !etime) return []
  return getRecordTimeInfo({ timeInfo, stime: isoText(stime), etime: isoText(etime) })
}

/** Changes the tracking of a series as it is in the store; null stops it. */
export function updateItemChase(
  database: Database,
  id: string,
  update: (chase: ChaseRecord | null) => ChaseRecord | null,
): Promise<void> {
  return database.write(async (writer) => {
    const rounds = applyChaseToTimeInfo(roundsOf(await writer.find('user_items', id)), update)
    if (rounds) await writer.update('user_items', id, { time_info: rounds })
  })
}

/** The record's own total goes before one that a catalogue knows. */
function withTotal(row: Row<'user_items'>, episodes: number): UserItemExtra | undefined {
  const extra = readObject<UserItemExtra>(row.extra)
  return episodes > 0 && getItemTotal({ extra }) === null ? { ...extra, episodes } : undefined
}

/** Begins to track a series; one that is tracked already stays as it is. */
export function openItemChase(
  database: Database,
  id: string,
  initial: ChaseRecord,
  episodes: number | undefined,
  unit: string,
): Promise<void> {
  return database.write(async (writer) => {
    const row = await writer.find('user_items', id)
    const rounds = openChaseTimeInfo(roundsOf(row), initial, episodes ?? null, unit)
    if (!rounds) return
    const extra = withTotal(row, positive(episodes))
    await writer.update('user_items', id, { time_info: rounds, extra })
  })
}

/** Fills in how many episodes a series has, never over a number that is there. */
export async function fillItemTotal(
  database: Database,
  id: string,
  episodes: number,
): Promise<void> {
  if (positive(episodes) === 0) return
  await database.write(async (writer) => {
    const extra = withTotal(await writer.find('user_items', id), positive(episodes))
    if (extra) await writer.update('user_items', id, { extra })
  })
}

/** After a return to the app: has something come out meanwhile, the views count anew. */
export async function touchChaseIfCrossed(database: Database): Promise<void> {
  try {
    const owner = await ownerOf(database)
    const films = await database
      .get('user_items')
      .query((query) =>
        query
          .where('owner', '=', owner)
          .where('type', '=', COMMON.MOVIE)
          .where(contains('time_info', 'chase')),
      )
      .fetch()
    const tracked = films.map((film) => film.toPureData()).filter(isChaseActive)
    const times = tracked.map((item) => getChase(item)?.time)
    if (crossedChaseBoundary(getChaseRecomputedAt(), new Date(), times)) touchChaseCache()
  } catch (error) {
    console.error('[ChaseTouch ERROR]:', error)
  }
}
