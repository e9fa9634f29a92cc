/**
 * How records travel between a device and the server. Rows are the columns of the device's tables,
 * JSON columns as their text; a column that holds its default is left out. The server counts time
 * for each owner so that no two changes of a record share a moment: a watermark names exactly what
 * a device has seen.
 */
type SyncTable = 'user_items' | 'feeds' | 'tickets' | 'user_labels'

export type ByTable<T> = { [Table in SyncTable]?: T[] }

export type SyncRow = { id: string } & Record<string, string | number>

/** POST `sync`: the next part of what changed after `since` (0 = everything). */
export interface SyncRequest {
  /** Whose record it is. A request that comes late must not reach the user who signed in since. */
  owner: string
  since: number
  /** Deletions up to here are known; a pull from the start names what the device had seen before. */
  known?: number
  /** A push whose answer got lost. If it has not arrived yet, it never will: it is refused then. */
  push?: string
}

export interface SyncAnswer {
  /** The watermark once these rows are in, and the `since` of the next part. */
  time: number
  /** There is more after `time`. */
  more: boolean
  rows: ByTable<SyncRow>
  deleted: ByTable<string>
  /** Whether the push that was asked for has been applied. */
  pushed?: boolean
  /**
   * The device knows changes that are not here any more: the server was set back to a backup, even if
   * it has gone on since.
   */
  lost?: boolean
}

/** POST `push`: local changes, applied whole or not at all. */
export interface PushRequest {
  owner: string
  /** A random name: the same push is applied once, however often it arrives. */
  id: string
  /** Must be the newest moment of the record; else the device pulls first. */
  since: number
  created: ByTable<SyncRow>
  /** The changed columns of rows that the server has. */
  updated: ByTable<SyncRow>
  deleted: ByTable<string>
}

/** What has to change before a push can be applied. */
export interface PushRefusal {
  /** New rows whose id belongs to another user's record: they need another one. */
  taken: ByTable<string>
  /** Changed rows that the server does not have: they have to come whole. */
  missing: ByTable<string>
}

export type PushAnswer =
  /** Applied, now or before; `time` is the new watermark of the device. */
  | { code: 200; data: { time: number } }
  /** The record has changed after `since`, or the push was given up: pull, then push anew. */
  | { code: 409 }
  | { code: 422; data: PushRefusal }
