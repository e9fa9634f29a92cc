import { dropSetAside } from '@/platform/sqlite'
import { checkpoint } from './checkpoint'
import type { Database } from './database'
import { dbName } from './init'
import { IS_OWN, ownStart } from './key-values'
import { TABLE_NAMES } from './schema'
import { stopSync } from './sync'

/** Removes all that the store holds of one owner. */
export async function forgetOwner(database: Database, owner: string): Promise<void> {
  await stopSync(owner)
  const isLast = await database.write(async (writer) => {
    for (const table of TABLE_NAMES) {
      await writer.run(`DELETE FROM ${table} WHERE owner = ?`, [owner], { table, ids: 'all' })
    }
    await writer.run(`DELETE FROM key_values WHERE ${IS_OWN}`, ownStart(owner))
    const others = await writer.all('SELECT 1 FROM user_items LIMIT 1')
    return others.length === 0
  })
  // The log still holds what has been deleted.
  await checkpoint(database)
  // Others may still want to rescue something from it.
  if (isLast) await dropSetAside(dbName)
}
