import { expect, test } from 'vitest'
import type { Row, TableName } from '@/db/schema'
import { TABLE_NAMES } from '@/db/schema'
import type { RowChange, Writer } from '@/db/writer'
import { type Account, startSyncServer, TestDevice, type Way } from './test-devices.js'

/** SYNC_SEED=… repeats one run, SYNC_RUNS=… makes many. */
const SEED = Number(process.env.SYNC_SEED ?? Math.floor(Math.random() * 1e9))
const RUNS = Number(process.env.SYNC_RUNS ?? 1)
const ROUNDS = 60

function randomFrom(seed: number) {
  let state = seed
  const next = (): number => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
  const below = (limit: number): number => Math.floor(next() * limit)
  return {
    below,
    chance: (share: number): boolean => next() < share,
    pick: <T>(list: readonly T[]): T => list[below(list.length)],
  }
}
type Random = ReturnType<typeof randomFrom>

/** Every write has values of its own, so that each can be told from all others. */
const VALUES: { [T in TableName]: (n: number) => RowChange<T> } = {
  user_items: (n) => ({ title: `${n}`, extra: { page: n }, stime: n, thumb: n / 2 }),
  feeds: (n) => ({ content: `${n}`, content_json: `<p>${n}</p>`, feed_time: n }),
  tickets: (n) => ({ user_item_id: `${n}`, info: { row: `${n}`, seat: '' } }),
  user_labels: (n) => ({ content: `${n}`, options: { priority: n }, items: [{ id: `${n}` }] }),
}

type Cells = Record<string, unknown>

/**
 * What must come of it, without a word about how: a value stays unless somebody replaced it who had
 * seen it; a change counts for more than what a row was created with; deleted stays deleted.
 */
class Model {
  private readonly created = new Set<string>()
  private readonly deleted = new Set<string>()
  private readonly writes = new Map<string, { value: unknown; seen: unknown }[]>()

  private write(id: string, name: string, value: unknown, seen: unknown): void {
    const cell = `${id} ${name}`
    this.writes.set(cell, [...(this.writes.get(cell) ?? []), { value, seen }])
  }

  create(id: string, cells: Cells): void {
    this.created.add(id)
    for (const [name, value] of Object.entries(cells)) this.write(id, name, value, undefined)
  }

  change(id: string, before: Cells, after: Cells, names: string[]): void {
    for (const name of names) this.write(id, name, after[name], before[name])
  }

  delete(id: string): void {
    this.deleted.add(id)
  }

  isDeleted(id: string): boolean {
    return this.deleted.has(id)
  }

  check(rows: (Cells & { id: string })[]): void {
    const alive = [...this.created].filter((id) => !this.deleted.has(id))
    expect(rows.map(({ id }) => id).sort()).toEqual(alive.sort())
    for (const row of rows) {
      for (const [cell, writes] of this.writes) {
        const [id, name] = cell.split(' ')
        if (id !== row.id) continue
        const changes = writes.filter(({ seen }) => seen !== undefined)
        const replaced = new Set(changes.map(({ seen }) => seen))
        const candidates = changes.length > 0 ? changes : writes
        const possible = candidates.map(({ value }) => value).filter((value) => !replaced.has(value))
        expect(possible, cell).toContain(row[name])
      }
    }
  }
}

const ticks = async (count: number): Promise<void> => {
  for (let i = 0; i < count; i += 1) await new Promise((resolve) => setImmediate(resolve))
}

/** A bad connection: requests and answers get lost, and some requests arrive long after. */
function badWay(random: Random) {
  const late: Promise<unknown>[] = []
  const state = { calm: false, late }
  const way: Way = async (send) => {
    await ticks(random.below(5))
    const fate = state.calm ? 9 : random.below(10)
    if (fate === 0) throw new Error('the request got lost')
    if (fate === 1) {
      late.push(ticks(random.below(200)).then(() => send().catch(() => {})))
      throw new Error('the connection hangs')
    }
    const answer = await send()
    await ticks(random.below(5))
    if (fate === 2) throw new Error('the answer got lost')
    return answer
  }
  return { state, way }
}

async function changeSomething(
  device: TestDevice,
  random: Random,
  model: Model,
  nextNumber: () => number,
): Promise<void> {
  const owner = device.account.uid
  const work = async <T extends TableName>(writer: Writer, table: T): Promise<void> => {
    const rows = await writer.all<Row<T>>(
      `SELECT * FROM ${table} WHERE owner = ? AND _status != 'deleted' ORDER BY id`,
      [owner],
    )
    const number = nextNumber()
    const values = VALUES[table](number)
    const names = Object.keys(values)
    if (rows.length === 0 || random.chance(0.3)) {
      // Imports give a work the same id on every device.
      const imported = random.chance(0.4)
      const id = (imported ? `${owner.slice(0, 12)}${random.below(12)}` : `${number}`).padStart(24, '0')
      const known = await writer.all(`SELECT 1 FROM ${table} WHERE id = ?`, [id])
      const name = `${table}-${id}`
      if (known.length > 0 || model.isDeleted(name)) return
      await writer.insert(table, [{ ...values, id, owner }])
      const row: Cells = await writer.find(table, id)
      model.create(name, Object.fromEntries(names.map((column) => [column, row[column]])))
      return
    }
    const row = random.pick(rows)
  }
  await device.database.write((writer) => work(writer, random.pick(TABLE_NAMES)))
}
