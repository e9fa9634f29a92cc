import type { SqlConnection, SqlValue } from '@/platform/sqlite'

// Beside the rows the store keeps some values for each owner, such as how far a sync has come. All their
// keys begin alike: a backup takes them along by that, and they go with a closed account.

const startOf = (owner: string): string => `user_${owner}_`

export const ownerKey = (owner: string, name: string): string => startOf(owner) + name

/** The same for an owner that a statement finds itself. */
export const ownerKeySql = (owner: string, name: string): string =>
  `'user_' || ${owner} || '_${name}'`

/** The condition on everything of one owner, with the values that it binds. */
export const IS_OWN = 'substr(key, 1, ?) = ?'
export const ownStart = (owner: string): SqlValue[] => [startOf(owner).length, startOf(owner)]

/** The condition on the values of this name, whoever's they are. */
export const isNamed = (name: string): string => `key LIKE 'user!_%!_${name}' ESCAPE '!'`

export async function readKeyValue<T>(
  connection: Pick<SqlConnection, 'all'>,
  key: string,
): Promise<T | undefined> {
  const [row] = await connection.all<{ value: string }>(
    'SELECT value FROM key_values WHERE key = ?',
    [key],
  )
  return row && JSON.parse(row.value)
}
