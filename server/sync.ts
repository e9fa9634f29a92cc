import type { FastifyInstance } from 'fastify'
import { TABLE_NAMES, type TableName } from '@/db/schema'
import { isRowId, MOST_ROW_BYTES, readValue } from '@/db/sync/values'
import type { ByTable, SyncRow } from '@/types/sync'
import { ok } from './api.js'
import { KeptCovers } from './covers.js'
import { Input } from './input.js'
import { Records, writableColumns } from './records.js'
import { Refusal } from './refusal.js'
import { SharedLists } from './shared-lists.js'
import type { Site } from './site.js'

/** Devices send less than 1 MB at once; only a single row may be larger. */
const MOST_BYTES = MOST_ROW_BYTES + 1_000_000

/** Devices send no more: everybody waits while a push is written. */
const MOST_ROWS = 2000

function members(value: unknown): Map<string, unknown> {
  if (typeof value === 'object' && value !== null) return new Map(Object.entries(value))
  throw new Refusal(400, 'a JSON object is expected')
}

function rowId(value: unknown): string {
  if (isRowId(value)) return value
  throw new Refusal(400, 'an id must be 1 to 64 letters, digits, "_" or "-"')
}

/** Columns that are not known here belong to a newer app; they are left out. */
function row(table: TableName, source: unknown): SyncRow {
  const given = members(source)
  const values: SyncRow = { id: rowId(given.get('id')) }
  for (const column of writableColumns(table)) {
    if (!given.has(column.name)) continue
    const value = readValue(column, given.get(column.name))
    if (value === undefined) throw new Refusal(400, `${column.name} must be ${column.kind}`)
    values[column.name] = value
  }
  return values
}

function byTable<T>(source: unknown, read: (table: TableName, entry: unknown) => T): ByTable<T> {
  const lists: ByTable<T> = {}
  for (const [name, entries] of members(source)) {
    const table = TABLE_NAMES.find((known) => known === name)
    if (!table || !Array.isArray(entries)) throw new Refusal(400, 'rows are listed by table')
    lists[table] = entries.map((entry) => read(table, entry))
  }
  return lists
}

const countRows = (lists: ByTable<unknown>): number =>
  TABLE_NAMES.reduce((count, table) => count + (lists[table]?.length ?? 0), 0)

/** The records on a user's devices: `sync` brings what changed here, `push` takes their changes. */
export function sync(api: FastifyInstance, site: Site): void {
  const { db, now, space } = site
  const records = new Records(db, now)
  const { works } = new SharedLists(site)
  space.add((uid) => records.sizeOf(uid))
  const covers = new KeptCovers(site, records)

  /** A device may still speak for a user who has signed out since. */
  const ownerOf = (body: Input, uid: string): string => {
    if (body.text('owner', 64) === uid) return uid
    throw new Refusal(403, 'this is the record of another user')
  }
  const moment = (body: Input, name: string): number =>
    body.count(name, 0, Number.MAX_SAFE_INTEGER, 0)

  api.post('/sync', async ({ body, uid }) => {
    const fields = new Input(body)
    const owner = ownerOf(fields, uid)
    const push = fields.text('push', 64, '')
    const pushed = push ? records.settle(owner, push) : undefined
    const changes = records.changes(owner, moment(fields, 'since'), moment(fields, 'known'))
    return ok({ ...changes, pushed })
  })

  api.post('/push', { bodyLimit: MOST_BYTES }, async ({ body, uid }) => {
    const fields = new Input(body)
    const given = members(body)
    const push = {
      owner: ownerOf(fields, uid),
      id: fields.text('id', 64),
      since: moment(fields, 'since'),
      created: byTable(given.get('created'), row),
      updated: byTable(given.get('updated'), row),
      deleted: byTable(given.get('deleted'), (_, id) => rowId(id)),
    }
    if (countRows(push.created) + countRows(push.updated) + countRows(push.deleted) > MOST_ROWS) {
      throw new Refusal(400, `a push must have at most ${MOST_ROWS} rows`)
    }
    return db.write(() => {
      const answer = records.push(push, (growth) => space.claim(uid, growth))
      const { created, updated } = push
      const sent = [...(created.user_items ?? []), ...(updated.user_items ?? [])]
      if (answer.code === 200) {
        covers.keep(uid, sent)
        works.tellFinished(
          uid,
          sent.map(({ id }) => id),
        )
      }
      return answer
    })
  })
}
