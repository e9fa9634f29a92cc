import { t } from '@/i18n/i18n'
import { knownReason } from '@/i18n/known-reason'
import { statisticAtom, widgetDataAtom } from '@/state/statistics'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'
import { type UserInfo, userInfoAtom } from '@/state/user-info'
import { showMsg } from '@/utils/toast'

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

/** Readers see the change at once; answers in the end whether it is stored, too. */
export const writeUserInfo = (patch: Partial<UserInfo>): Promise<boolean> =>
  store.set(userInfoAtom, patch).then(
    () => true,
    // The cell has reported it and stores the value with the next write.
    () => false,
  )

/** What belongs to a user who has left must not come back with the next start. */
async function forget(cell: { forget(): Promise<void> }): Promise<void> {
  await cell.forget().catch((error: unknown) => console.error('[end of the sign-in]:', error))
}

/** The numbers on screen and in the widgets belong to whoever was signed in until now. */
function forgetNumbers(): void {
  store.set(statisticAtom, {}).catch(() => forget(statisticAtom))
  store.set(widgetDataAtom, {}).catch(() => forget(widgetDataAtom))
  store.set(userConfigAtom, { unread_count: 0 })
}

export async function startSession(info: Partial<UserInfo>): Promise<void> {
  if (info.uid !== store.get(userInfoAtom).uid) forgetNumbers()
  changes++
  try {
    await store.set(userInfoAtom, { ...info, status: 'USERS_LOGIN_SUCCESS', error: undefined })
  } catch (error) {
    // It lasts until the app ends.
    showMsg(t(knownReason(error) ?? 'save_failed'))
  }
}

export async function endSession(error?: unknown): Promise<void> {
  forgetNumbers()
  changes++
  lastUid = lastUser()
  const isStored = await writeUserInfo({
    status: 'USERS_LOGOUT',
    error: error instanceof Error ? error.message : error,
  })
  // Somebody else may have signed in meanwhile.
  if (!isStored && !store.get(userInfoAtom).uid) await forget(userInfoAtom)
}
