import { createContext, use } from 'react'
import type { Database } from '@/db/database'

/** A promise while the record store opens. */
export const DatabaseContext = createContext<Database | Promise<Database> | null>(null)

/** The open record store; after a restore, the new one. A screen that needs it waits for it. */
export function useDatabase(): Database {
  const database = use(DatabaseContext)
  if (!database) throw new Error('no database above this component')
  return database instanceof Promise ? use(database) : database
}
