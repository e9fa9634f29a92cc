import type { Database } from '@/db/database'
import { closedAccountsAtom } from '@/state/closed-accounts'
import { store } from '@/state/store'

async function forgetAll(database: Database): Promise<void> {
  for (const uid of store.get(closedAccountsAtom)) {
    const { forgetAccount } = await import('./later-screens')
    await forgetAccount(database, uid)
    const rest = store.get(closedAccountsAtom).filter((other) => other !== uid)
    await store.set(closedAccountsAtom, rest)
  }
}

/** The device forgets accounts as they are closed; what fails or is cut short is done at the next start. */
export function forgetClosedAccounts(database: Database): () => void {
  let turn: Promise<void> = Promise.resolve()
  const forget = () => {
    turn = turn
      .then(() => forgetAll(database))
      .catch((error: unknown) => {
        if (!database.closed) console.error('[closed account]:', error)
      })
  }
  const stop = store.sub(closedAccountsAtom, forget)
  void closedAccountsAtom.load().then(forget)
  return stop
}
