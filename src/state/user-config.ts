import { atom } from 'jotai'
import { appVersion } from '@/platform/app-version'
import type { RemoteConfig } from '@/types/server'

export interface UserConfig extends Partial<RemoteConfig> {
  localVersion: string
  unread_count: number
  /** 1 while a sync runs, 0 idle, -1 after a failed one: see `mayWrite`. */
  syncStatus: 1 | 0 | -1
  /** What the last failed sync has met. */
  syncError?: unknown
  /** The user whose record is here since a sync that ended well, in this run or before it. */
  syncedUid?: string
  hasUpdate?: boolean
  /** Whatever else the remote configuration holds. */
  [member: string]: unknown
}

const config = atom<UserConfig>({
  localVersion: appVersion() ?? '0.0.0',
  unread_count: 0,
  syncStatus: 0,
})

/** The app's state for this run; nothing of it is stored. */
export const userConfigAtom = atom(
  (get) => get(config),
  (get, set, patch: Partial<UserConfig>) => set(config, { ...get(config), ...patch }),
)
