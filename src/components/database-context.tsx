import { createContext, use } from 'react'
import type { Database } from '@/db/database'

/** The record store opens while the first screen is drawn. */
export const DatabaseContext = createContext<Promise<Database> | null>(null)

/** The open record store; after a restore, the new one. A screen that needs it waits for it. */
export function useDatabase(): Database {
  const opening = use(DatabaseContext)
  if (!opening) throw new Error('no database above this component')
  return use(opening)
}
