import { type SqlBool, sql } from 'kysely'

/** More than the texts of an ordinary row have. */
const USUAL_BYTES = 20_000

/** How many bytes texts have together. They are not read, or one user could make it gigabytes. */
export const sizeOf = (columns: readonly string[]) =>
  sql<number>`(${sql.join(
    columns.map((column) => sql`coalesce(octet_length(${sql.ref(column)}), 0)`),
    sql` + `,
  )})`

/** Whether the texts are together of a usual length. */
export const areShort = (columns: readonly string[], most = USUAL_BYTES) =>
  sql<SqlBool>`${sizeOf(columns)} <= ${most}`

/** Up to which size values are read, the smallest first, when all of them are too much together. */
export function sizeWithin(most: number, sizes: readonly number[]): number {
  let sum = 0
  for (const size of sizes.toSorted((a, b) => a - b)) {
    sum += size
    if (sum > most) return size - 1
  }
  return most
}
