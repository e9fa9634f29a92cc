import { kvStore } from '@/platform/kv-store'
import { listOf } from '@/utils/json'
import { keptAtom } from './kept'
import { store } from './store'

const readIds = (stored: unknown): string[] => listOf(stored).filter((id) => typeof id === 'string')

/** Accounts that the server has closed, until this device has forgotten them too. */
export const closedAccountsAtom = keptAtom<string[]>('closedAccounts', [], readIds)

async function add(uid: string): Promise<void> {
  await closedAccountsAtom.load()
  const others = store.get(closedAccountsAtom).filter((other) => other !== uid)
  await store.set(closedAccountsAtom, [...others, uid])
}

/** The account that the server was last asked to close. */
const LAST = 'closingAccount'
/** Beside it until the server has answered. */
const UNANSWERED = 'closingUnanswered'

/**
 * To be noted before the server is asked: afterwards a full device could not, and nothing would ever
 * remove the record of a closed account. What follows only removes notes, for which there is always room.
 */
export async function noteClosing(uid: string): Promise<void> {
  await kvStore.set(UNANSWERED, uid)
  await kvStore.set(LAST, uid)
}

export async function noteAnswer(uid: string, isClosed: boolean): Promise<void> {
  if (!isClosed) await kvStore.remove(LAST)
  await kvStore.remove(UNANSWERED)
  if (isClosed) await add(uid)
}

/** What earlier runs have left to forget. Without an answer nobody knows whether the account is closed. */
export async function loadClosedAccounts(): Promise<void> {
  await closedAccountsAtom.load()
  const last = await kvStore.get(LAST)
  if (last) await noteAnswer(last, !(await kvStore.get(UNANSWERED)))
}

export async function noteForgotten(uid: string): Promise<void> {
  if ((await kvStore.get(LAST)) === uid) await kvStore.remove(LAST)
  const others = store.get(closedAccountsAtom).filter((other) => other !== uid)
  await store.set(closedAccountsAtom, others)
}
