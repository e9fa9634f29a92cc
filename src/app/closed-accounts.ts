import type { Database } from '@/db/database'
import { closedAccountsAtom, loadClosedAccounts, noteForgotten } from '@/state/closed-accounts'
import { store } from '@/state/store'
import { Turns } from '@/utils/turns'

async function forgetAll(database: Database): Promise<void> {
  for (const uid of store.get(closedAccountsAtom)) {
    const { forgetAccount, forgetDrafts } = await import('./later-screens')
    await forgetDrafts(uid)
    await forgetAccount(database, uid)
    await noteForgotten(uid)
  }
}

/** The device forgets accounts as they are closed; what fails or is cut short is done at the next start. */
export function forgetClosedAccounts(database: Database): () => void {
  const turns = new Turns()
  const report = (error: unknown) => {
    if (!database.closed) console.error('[closed account]:', error)
  }
  const forget = () => {
    turns.take(() => forgetAll(database)).catch(report)
  }
  const stop = store.sub(closedAccountsAtom, forget)
  loadClosedAccounts().then(forget).catch(report)
  return stop
}
