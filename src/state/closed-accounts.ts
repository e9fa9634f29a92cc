import { keptAtom } from './kept'
import { store } from './store'

const readIds = (stored: unknown): string[] =>
  Array.isArray(stored) ? stored.filter((id) => typeof id === 'string') : []

/** Accounts that the server has closed, until this device has forgotten them too. */
export const closedAccountsAtom = keptAtom<string[]>('closedAccounts', [], readIds)

export async function noteClosedAccount(uid: string): Promise<void> {
  await closedAccountsAtom.load()
  await store.set(closedAccountsAtom, [...store.get(closedAccountsAtom), uid])
}
