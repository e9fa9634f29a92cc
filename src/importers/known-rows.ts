import type { ChangedIds, Changes } from '@/db/changes'
import type { Database } from '@/db/database'
import { inList } from '@/db/json-rows'
import type { Row } from '@/db/schema'
import { batches } from '@/utils/lists'
import { createPauses } from '@/utils/timing'
import type { ImportRows } from './rows'
import type { ImportRun } from './run'

type Item = Row<'user_items'>
type Column = keyof Item & string

/** Only a few short columns of each are read. */
const AT_ONCE = 1000

/**
 * The works of the record by what they are known again by, besides their ids. The user goes on editing
 * while an import runs, so it follows the record's changes.
 */
export abstract class KnownRows<C extends Column, K> {
  protected readonly works = new Map<string, K>()
  private readonly ids = new Map<string, Set<string>>()
  private changed: ChangedIds = 'all'
  readonly stop: () => void

  constructor(
    database: Database,
    private readonly columns: readonly C[],
    private readonly condition = '1',
  ) {
    this.stop = database.onCommit((changes: Changes) => {
      const ids = changes.get('user_items')
      if (!ids) return
      const both = ids === 'all' || this.changed === 'all'
      this.changed = both ? 'all' : new Set([...this.changed, ...ids])
    })
  }

  protected abstract describe(row: Pick<Item, C | 'id'>): K
  /** Several works may have the same; an empty one says nothing. */
  protected keysOf(work: K): readonly string[] {
    return [String(work)]
  }

  /** Before a write, so that the whole record need not be read within it. */
  async prepare(run: Pick<ImportRun, 'write'>): Promise<void> {
    if (this.changed !== 'all') return
    this.changed = new Set()
    const pause = createPauses()
    const ids = await run.write((rows) => this.allIds(rows))
    for (const part of batches(ids, AT_ONCE)) {
      await run.write((rows) => this.read(rows, part))
      await pause()
    }
  }

  /** Within a write: what has changed since. */
  async catchUp(rows: ImportRows): Promise<void> {
    const { changed } = this
    this.changed = new Set()
    const ids = changed === 'all' ? await this.allIds(rows) : [...changed]
    if (ids.length > 0) await this.read(rows, ids)
  }

  private async allIds(rows: ImportRows): Promise<string[]> {
    const all = await rows.columns('user_items', this.condition, [], ['id'])
    return [...new Set([...this.works.keys(), ...all.map(({ id }) => id)])]
  }

  private async read(rows: ImportRows, ids: readonly string[]): Promise<void> {
    const condition = `${this.condition} AND id IN ${inList}`
    const found = await rows.columns(
      'user_items',
      condition,
      [JSON.stringify(ids)],
      ['id', ...this.columns],
    )
    for (const id of ids) this.forget(id)
    for (const row of found) this.add(row.id, this.describe(row))
  }

  /** What the import itself has just done: the record tells of it only after a while. */
  learn(id: string, work: K): void {
    this.forget(id)
    this.add(id, work)
  }

  private forget(id: string): void {
    const work = this.works.get(id)
    if (!work) return
    for (const key of this.keysOf(work)) this.ids.get(key)?.delete(id)
    this.works.delete(id)
  }

  private add(id: string, work: K): void {
    this.works.set(id, work)
    for (const key of this.keysOf(work)) {
      if (!key) continue
      const ids = this.ids.get(key)
      if (ids) ids.add(id)
      else this.ids.set(key, new Set([id]))
    }
  }

  idsOf(keys: readonly string[]): string[] {
    return keys.flatMap((key) => [...(this.ids.get(key) ?? [])])
  }
}
