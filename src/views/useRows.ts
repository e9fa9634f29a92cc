import type { Models } from '@/db/database'
import type { Row, TableName } from '@/db/schema'
import type { TableQuery } from '@/db/sql-builder'
import { useLive } from './useLive'

/**
 * The signed-in user's rows of a table that meet the conditions, live; undefined until they are read.
 * `key` stands for what the conditions depend on.
 */
export const useRows = <T extends TableName>(
  table: T,
  conditions: (query: TableQuery<T>) => TableQuery<T>,
  key = '',
  watched: readonly (keyof Row<T>)[] | 'all' = 'all',
): readonly Models[T][] | undefined =>
  useLive<readonly Models[T][]>(
    (database, uid, observer) =>
      database
        .get(table)
        .query((query) => conditions(query.where('owner', '=', uid as never)))
        .observeWithColumns(watched, observer),
    key,
  ).answer
