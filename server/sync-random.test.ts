import { expect, test, vi } from 'vitest'
import { type Row, TABLE_NAMES, type TableName } from '@/db/schema'
import type { NewRow, RowChange, Writer } from '@/db/writer'
import { startSyncServer, TestDevice, type Way } from './test-devices.js'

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
  constructor(readonly name: string) {}

  private readonly created = new Set<string>()
  private readonly deleted = new Set<string>()
  private readonly writes = new Map<string, { value: unknown; seen: unknown }[]>()

  private write(id: string, name: string, value: unknown, seen: unknown): void {
    const cell = `${id} ${name}`
    this.writes.set(cell, [...(this.writes.get(cell) ?? []), { value, seen }])
  }

  create(id: string, row: Cells, names: string[]): void {
    this.created.add(id)
    for (const name of names) this.write(id, name, row[name], undefined)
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

  check(rows: readonly object[]): void {
    const alive = [...this.created].filter((id) => !this.deleted.has(id))
    const found = new Map(rows.map((row) => [(row as Cells).id, row as Cells]))
    expect([...found.keys()].sort()).toEqual(alive.sort())
    for (const [cell, writes] of this.writes) {
      const [id, name] = cell.split(' ')
      const row = found.get(id)
      if (!row) continue
      const changes = writes.filter(({ seen }) => seen !== undefined)
      const replaced = new Set(changes.map(({ seen }) => seen))
      const candidates = changes.length > 0 ? changes : writes
      const possible = candidates.map(({ value }) => value).filter((value) => !replaced.has(value))
      expect(possible, cell).toContain(row[name])
    }
  }
}

const ticks = async (count: number): Promise<void> => {
  for (let i = 0; i < count; i += 1) await new Promise((resolve) => setImmediate(resolve))
}

/** A bad connection: requests and answers get lost, and some requests arrive long after. */
function badWay(random: Random) {
  const connection: { good: boolean; late: Promise<unknown>[] } = { good: false, late: [] }
  const way: Way = async (send) => {
    await ticks(random.below(5))
    const fate = connection.good ? 9 : random.below(10)
    if (fate === 0) throw new Error('the request got lost')
    if (fate === 1) {
      connection.late.push(ticks(random.below(200)).then(() => send().catch(() => {})))
      throw new Error('the connection hangs')
    }
    const answer = await send()
    await ticks(random.below(5))
    if (fate === 2) throw new Error('the answer got lost')
    return answer
  }
  return { connection, way }
}

/** Some of the columns, at least one. */
function someOf<T extends TableName>(values: RowChange<T>, random: Random): RowChange<T> {
  const some = { ...values }
  const names = Object.keys(values) as (keyof RowChange<T>)[]
  const kept = random.pick(names)
  for (const name of names) if (name !== kept && random.chance(0.5)) delete some[name]
  return some
}

async function changeTable<T extends TableName>(
  writer: Writer,
  table: T,
  number: number,
  { random, model, owner }: { random: Random; model: Model; owner: string },
): Promise<void> {
  const rows = await writer.all<Row<T>>(
    `SELECT * FROM ${table} WHERE owner = ? AND _status != 'deleted' ORDER BY id`,
    [owner],
  )
  const values = VALUES[table](number)
  if (rows.length === 0 || random.chance(0.3)) {
    // Imports give a work the same id on every device.
    const name = random.chance(0.4) ? `${model.name}-${random.below(10)}` : `${number}`
    const id = `${table}-${name}`
    const [known] = await writer.all(`SELECT 1 FROM ${table} WHERE id = ?`, [id])
    if (known || model.isDeleted(id)) return
    await writer.insert(table, [{ ...values, id, owner } as NewRow<T>])
    model.create(id, await writer.find(table, id), Object.keys(values))
    return
  }
  const row = random.pick(rows)
  if (random.chance(0.15)) {
    await writer.markDeleted(table, [row.id])
    model.delete(row.id)
    return
  }
  const change = someOf(values, random)
  await writer.update(table, row.id, change)
  model.change(row.id, row, await writer.find(table, row.id), Object.keys(change))
}

async function run(seed: number): Promise<void> {
  const random = randomFrom(seed)
  const { send, enter } = await startSyncServer()
  const accounts = [await enter('lin@example.com'), await enter('chen@example.com')]
  const models = new Map(accounts.map(({ uid }, index) => [uid, new Model(`user${index}`)]))
  const { connection, way } = badWay(random)
  const devices = [
    await new TestDevice(send, accounts[0], way).start(),
    await new TestDevice(send, accounts[0], way).start(),
  ]
  let number = 0

  const change = async (device: TestDevice): Promise<void> => {
    const owner = device.account.uid
    const model = models.get(owner)
    if (!model) throw new Error('no model')
    number += 1
    const [own, table] = [number, random.pick(TABLE_NAMES)]
    await device.database.write((writer) =>
      changeTable(writer, table, own, { random, model, owner }),
    )
  }

  const turn = async (device: TestDevice): Promise<void> => {
    if (random.chance(0.1)) await device.signIn(random.pick(accounts))
    for (let i = random.below(5); i > 0; i -= 1) await change(device)
    if (random.chance(0.3)) return
    if (random.chance(0.2)) {
      device.dieAfter(random.below(80))
      if ((await device.sync()) === 'died') await device.start()
      else device.dieAfter(Number.POSITIVE_INFINITY)
      return
    }
    const syncs = [device.sync(random.chance(0.1))]
    for (let i = random.below(6); i > 0; i -= 1) {
      await ticks(random.below(10))
      await change(device)
      if (random.chance(0.9)) continue
      await device.signIn(random.pick(accounts))
      syncs.push(device.sync())
    }
    await Promise.all(syncs)
  }

  for (let round = 0; round < ROUNDS; round += 1) await Promise.all(devices.map(turn))

  connection.good = true
  await Promise.all(connection.late)
  const fresh = await new TestDevice(send, accounts[0]).start()
  for (const account of accounts) {
    for (const device of [...devices, ...devices, fresh]) {
      await device.signIn(account)
      expect(await device.sync()).toMatchObject({ success: true })
    }
    const contents = await Promise.all(
      [...devices, fresh].map(async (device) => {
        expect(await device.hasUnsentRows()).toBe(false)
        return (await Promise.all(TABLE_NAMES.map((table) => device.rows(table)))).flat()
      }),
    )
    expect(contents[0]).toEqual(contents[2])
    expect(contents[1]).toEqual(contents[2])
    models.get(account.uid)?.check(contents[2])
  }
}

test(`two devices come to the same record over a bad connection (seed ${SEED})`, {
  timeout: 60_000 * RUNS,
}, async () => {
  // Nearly every failure here is meant.
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  for (let i = 0; i < RUNS; i += 1) {
    try {
      await run(SEED + i)
    } catch (error) {
      console.error(`repeat with SYNC_SEED=${SEED + i}`)
      throw error
    }
  }
})
