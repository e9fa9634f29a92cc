import type { Database } from '@/db/database'
import { logFailure } from '@/services/exchange'
import { importSettingAtom } from '@/state/import-settings'
import { store } from '@/state/store'
import { runAutoDoubanSync } from './douban/engine'
import { AUTOMATIC, dueServices, type Service } from './due'

/** Starts a run of which the user hears nothing; does nothing while the engine is busy. */
type AutomaticRun = (database: Database) => Promise<unknown>

/** Each engine stands here with its automatic run. */
const RUNS: Partial<Record<Service, AutomaticRun>> = { douban: runAutoDoubanSync }

async function runService(database: Database, service: Service, run: AutomaticRun): Promise<void> {
  // First, so that a run that fails does not come again within the hour.
  const attempt = { [AUTOMATIC[service].lastAttemptAt]: new Date().toISOString() }
  try {
    await store.set(importSettingAtom, attempt)
    await run(database)
  } catch (error) {
    logFailure(`automatic import: ${service}`, error)
  }
}

/** Starts the automatic imports that are due; each goes its own way. */
export function runDueImports(database: Database): void {
  for (const service of dueServices(store.get(importSettingAtom))) {
    const run = RUNS[service]
    if (run) void runService(database, service, run)
  }
}
