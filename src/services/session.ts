import { store } from '@/state/store'
import { type UserInfo, userInfoAtom } from '@/state/user-info'

let changes = 0

/**
 * The sign-in of this moment. It ends with the next sign-in or sign-out, not with a renewed token.
 * A late answer asks whether it still lasts before it touches anything of the user.
 */
export function currentSession(): { uid: string; token: string; lasts(): boolean } {
  const { uid, access_token } = store.get(userInfoAtom)
  const number = changes
  return { uid, token: access_token, lasts: () => number === changes }
}

/** Readers see the change at once; the promise ends when it is stored, or could not be. */
export async function writeUserInfo(patch: Partial<UserInfo>): Promise<void> {
  await store.set(userInfoAtom, patch).catch(() => {
    // The cell has reported it and stores the value with the next write.
  })
}

export function startSession(info: Partial<UserInfo>): Promise<void> {
  changes++
  return writeUserInfo({ ...info, status: 'USERS_LOGIN_SUCCESS', error: undefined })
}

export function endSession(error?: unknown): Promise<void> {
  changes++
  return writeUserInfo({
    status: 'USERS_LOGOUT',
    error: error instanceof Error ? error.message : error,
  })
}
