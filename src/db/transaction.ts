import type { SqlConnection } from '@/platform/sqlite'

const WHOLE = { begin: 'BEGIN IMMEDIATE', end: 'COMMIT', undo: ['ROLLBACK'] }
const PART = {
  begin: 'SAVEPOINT part',
  end: 'RELEASE part',
  undo: ['ROLLBACK TO part', 'RELEASE part'],
}

/** All of the work or, when it fails, nothing. A part belongs to the transaction that is open. */
export async function inTransaction<T>(
  connection: SqlConnection,
  work: () => Promise<T>,
  kind: 'whole' | 'part' = 'whole',
): Promise<T> {
  const { begin, end, undo } = kind === 'whole' ? WHOLE : PART
  await connection.run(begin)
  try {
    const answer = await work()
    await connection.run(end)
    return answer
  } catch (error) {
    try {
      for (const statement of undo) await connection.run(statement)
    } catch (failure) {
      // The engine itself rolls back after some failures.
      console.warn('[rollback]:', failure)
    }
    throw error
  }
}
