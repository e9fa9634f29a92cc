import { statisticAtom, widgetDataAtom } from '@/state/statistics'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'
import { type UserInfo, userInfoAtom } from '@/state/user-info'

let changes = 0
let lastUid = ''

/** Who is signed in or was the last one: the screens that are open may show their record. */
export const lastUser = (): string => store.get(userInfoAtom).uid || lastUid

/**
 * The sign-in of this moment. It ends with the next sign-in or sign-out, not with a renewed token.
 * A late answer asks whether it still lasts before it touches anything of the user.
 */
export function currentSession(): { uid: string; token: string; lasts(): boolean } {
  const { uid, access_token } = store.get(userInfoAtom)
  const number = changes
  return { uid, token: access_token, lasts: () => number === changes }
}

const ignoreUnstored = () => {
  // The cell has reported it and stores the value with the next write.
}

/** Readers see the change at once; the promise ends when it is stored, or could not be. */
export async function writeUserInfo(patch: Partial<UserInfo>): Promise<void> {
  await store.set(userInfoAtom, patch).catch(ignoreUnstored)
}

/** The numbers on screen and in the widgets belong to whoever was signed in until now. */
function forgetNumbers(): void {
  store.set(statisticAtom, {}).catch(ignoreUnstored)
  store.set(widgetDataAtom, {}).catch(ignoreUnstored)
  store.set(userConfigAtom, { unread_count: 0 })
}

export function startSession(info: Partial<UserInfo>): Promise<void> {
  if (info.uid !== store.get(userInfoAtom).uid) forgetNumbers()
  changes++
  return writeUserInfo({ ...info, status: 'USERS_LOGIN_SUCCESS', error: undefined })
}

export function endSession(error?: unknown): Promise<void> {
  forgetNumbers()
  changes++
  lastUid = lastUser()
  return writeUserInfo({
    status: 'USERS_LOGOUT',
    error: error instanceof Error ? error.message : error,
  })
}
