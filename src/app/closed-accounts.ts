import type { Database } from '@/db/database'
import { closedAccountsAtom, loadClosedAccounts, noteForgotten } from '@/state/closed-accounts'
import { store } from '@/state/store'

async function forgetAll(database: Database): Promise<void> {
  for (const uid of store.get(closedAccountsAtom)) {
    const { forgetAccount } = await import('./later-screens')
    await forgetAccount(database, uid)
    await noteForgotten(uid)
  }
}

/** The device forgets accounts as they are closed; what fails or is cut short is done at the next start. */
export function forgetClosedAccounts(database: Database): () => void {
  let turn: Promise<void> = Promise.resolve()
  const report = (error: unknown) => {
    if (!database.closed) console.error('[closed account]:', error)
  }
  const forget = () => {
    turn = turn.then(() => forgetAll(database)).catch(report)
  }
  const stop = store.sub(closedAccountsAtom, forget)
  loadClosedAccounts().then(forget).catch(report)
  return stop
}
