import { quoted } from '@/db/schema'
import { type Database, statement } from './database.js'
import { letOthersIn } from './turns.js'

/**
 * Removes a little more of what is kept of a user with every step, and tells what is still under way.
 * Begun anew, it goes on where it was.
 */
export type Removal = (uid: string) => Generator<Promise<unknown> | undefined, void>

/** Rows can have 8 MB. */
const ROWS = 5
/** Then others are let in. */
const PIECE_MS = 30

const KEYS = `SELECT tables.name AS "table", key."from" AS "column", key.on_delete AS action
  FROM sqlite_schema AS tables, pragma_foreign_key_list(tables.name) AS key
  WHERE tables.type = 'table' AND key."table" = 'users' AND tables.name != 'closed_accounts'`

/** What closed accounts leave behind, which can be a long record. */
export class Removals {
  private readonly removals: Removal[] = [(uid) => this.ofRows(uid)]
  private isStopped = false

  constructor(private readonly db: Database) {}

  /** For what takes more than deleting the rows that belong to the user. */
  add(removal: Removal): void {
    this.removals.unshift(removal)
  }

  /** Whether all of it could be removed before the server ended. */
  async run(uid: string): Promise<boolean> {
    for (const removal of this.removals) {
      const steps = removal(uid)
      for (let isDone = false; !isDone; ) {
        await letOthersIn()
        if (this.isStopped) return false
        const underWay: unknown[] = []
        this.db.write(() => {
          const end = performance.now() + PIECE_MS
          while (!isDone && performance.now() < end) {
            const { done = false, value } = steps.next()
            isDone = done
            underWay.push(value)
          }
        })
        await Promise.all(underWay)
      }
    }
    return true
  }

  stop(): void {
    this.isStopped = true
  }

  /** In all tables that refer to users: left to the engine, it would be done at once. */
  private *ofRows(uid: string): ReturnType<Removal> {
    const keys = this.db.all(statement<{ table: string; column: string; action: string }>(KEYS))
    for (const { table, column, action } of keys) {
      const [from, name] = [quoted(table), quoted(column)]
      const change =
        action === 'SET NULL' ? `UPDATE ${from} SET ${name} = NULL` : `DELETE FROM ${from}`
      const some = `SELECT rowid FROM ${from} WHERE ${name} = ? LIMIT ${ROWS}`
      while (this.db.run(statement(`${change} WHERE rowid IN (${some})`, [uid])) > 0)
        yield undefined
    }
  }
}
