import { mayWrite } from '@/db/can-write'
import type { Database } from '@/db/database'
import { logFailure } from '@/services/exchange'
import { importSettingAtom } from '@/state/import-settings'
import { store } from '@/state/store'
import { runAutoDoubanSync } from './douban/engine'
import { douban } from './douban/state'
import { AUTOMATIC, dueServices, type Service } from './due'
import { runAutoLetterboxdSync } from './letterboxd/engine'
import { letterboxd } from './letterboxd/state'
import { runAutoWereadSync } from './weread/engine'
import { weread } from './weread/state'

interface AutomaticRun {
  engine: { get(): { running: boolean } }
  /** Starts the run; the user hears nothing of its end. */
  start: (database: Database) => Promise<unknown>
}

/** Each engine stands here with its automatic run. */
const RUNS: Partial<Record<Service, AutomaticRun>> = {
  weread: { engine: weread, start: runAutoWereadSync },
  douban: { engine: douban, start: runAutoDoubanSync },
  letterboxd: { engine: letterboxd, start: runAutoLetterboxdSync },
}

async function run(database: Database, service: Service, { start }: AutomaticRun): Promise<void> {
  try {
    // First, so that a run that fails does not come again within the hour.
    const attempt = { [AUTOMATIC[service].lastAttemptAt]: new Date().toISOString() }
    await store.set(importSettingAtom, attempt)
    await start(database)
  } catch (error) {
    logFailure(`automatic import: ${service}`, error)
  }
}

/** Starts the automatic imports that are due; each goes its own way. */
export function runDueImports(database: Database): void {
  // Without a network they wait for the next return to the app.
  if (!mayWrite()) return
  for (const service of dueServices(store.get(importSettingAtom))) {
    const plan = RUNS[service]
    if (plan && !plan.engine.get().running) void run(database, service, plan)
  }
}
