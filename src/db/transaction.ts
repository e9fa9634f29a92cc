import type { SqlConnection } from '@/platform/sqlite'

/** All of the work or, when it fails, nothing. */
export async function inTransaction<T>(
  connection: SqlConnection,
  work: () => Promise<T>,
): Promise<T> {
  await connection.run('BEGIN IMMEDIATE')
  try {
    const answer = await work()
    await connection.run('COMMIT')
    return answer
  } catch (error) {
    await connection.run('ROLLBACK').catch((failure: unknown) => {
      // The engine itself rolls back after some failures.
      console.warn('[rollback]:', failure)
    })
    throw error
  }
}
