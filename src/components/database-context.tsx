import { createContext, useContext } from 'react'
import type { Database } from '@/db/database'

export const DatabaseContext = createContext<Database | null>(null)

/** The open record store; after a restore, the new one. */
export function useDatabase(): Database {
  const database = useContext(DatabaseContext)
  if (!database) throw new Error('no database above this component')
  return database
}
