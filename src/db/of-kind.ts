import { sql } from 'kysely'
import type { LabelRowKind } from '@/utils/label-kinds'
import type { TableQuery } from './sql-builder'

/** What `kindOf` says of a row of `user_labels`, before the row is read. */
export const KIND = `CASE
  WHEN NOT json_valid(options) THEN 'label'
  WHEN options ->> '$.type' = 'ranking' THEN 'list'
  WHEN options ->> '$.type' = 'channel' THEN 'channel'
  WHEN options ->> '$.type' = 'favorite' THEN 'collected'
  WHEN options ->> '$.labelGroup' = 1 THEN 'group'
  ELSE 'label' END`

/** Leaves the rows of this kind, or of one of these, in the query. */
export const ofKind = (
  query: TableQuery<'user_labels'>,
  ...kinds: readonly LabelRowKind[]
): TableQuery<'user_labels'> => query.where(sql<string>`(${sql.raw(KIND)})`, 'in', kinds)
