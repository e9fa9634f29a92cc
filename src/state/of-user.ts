import { atom } from 'jotai'
import { userInfoAtom } from './user-info'

/** A cell for what the signed-in user has done since the app's start; another user begins anew. */
export function ofUserAtom<T>(none: T) {
  const held = atom<{ uid: string; value: T }>({ uid: '', value: none })
  return atom(
    (get) => {
      const { uid, value } = get(held)
      return uid === get(userInfoAtom).uid ? value : none
    },
    (get, set, value: T) => set(held, { uid: get(userInfoAtom).uid, value }),
  )
}
