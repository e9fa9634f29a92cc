import { type ComponentType, createContext, useContext } from 'react'

export interface NmUser {
  /** The signed-in uid, or 0. */
  id: string | 0
  /**
   * Puts a backup archive in the place of the record; answers whether that worked. Unsent changes after
   * `since`, in milliseconds, stay: by itself the time of the call.
   */
  reloadDatabase(path: string, uid?: string, since?: number): Promise<boolean>
}

/** Outside the shell, and for visitors. */
const NOBODY: NmUser = { id: 0, reloadDatabase: async () => false }

export const UserContext = createContext(NOBODY)

export const useNmUser = (): NmUser => useContext(UserContext)

/** Gives a screen the user context as its property `user`. */
export const withNm = <P extends object>(Screen: ComponentType<P & { user: NmUser }>) =>
  function ScreenWithUser(props: P) {
    return <Screen {...props} user={useNmUser()} />
  }
