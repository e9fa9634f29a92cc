import { REMOTE_CONFIG_URL } from '@/constants/settings'
import { appVersion } from '@/platform/app-version'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'
import type { Envelope, MessageCount, RemoteConfig } from '@/types/server'
import { get, getRawJSON } from './client'
import { currentSession } from './session'

const PATIENCE_MS = 5000

/** Whether a dotted version comes after another; "1.10" comes after "1.9". */
export function isNewerVersion(version: string, than: string): boolean {
  const parts = (text: string) => text.split('.').map((part) => Number.parseInt(part, 10) || 0)
  const known = parts(than)
  const next = parts(version)
  while (next.length < known.length) next.push(0)
  const first = next.findIndex((part, i) => part !== (known[i] ?? 0))
  return first >= 0 && next[first] > (known[first] ?? 0)
}

export interface UnreadMessages {
  total: number
  config: RemoteConfig
  localVersion: string
}

function askRemoteConfig(version: string): Promise<RemoteConfig | null> {
  const address = `${REMOTE_CONFIG_URL}?version=${encodeURIComponent(version)}`
  return getRawJSON<RemoteConfig>(address, { timeout: PATIENCE_MS })
}

/**
 * Brings the number of unread messages and the remote configuration into `userConfigAtom`, and
 * whether there is a newer version of the app. False, and nothing written, when either fails.
 */
export async function getUnReadMessageCount(): Promise<UnreadMessages | false> {
  const session = currentSession()
  const localVersion = appVersion() ?? '0.0.0'
  const [config, answer] = await Promise.all([
    askRemoteConfig(localVersion),
    get<Envelope<MessageCount>>('message/get_count', {}, { timeout: PATIENCE_MS }).catch(
      () => null,
    ),
  ])
  if (!config || answer?.code !== 200 || !answer.data || !session.lasts()) return false
  const { total } = answer.data
  store.set(userConfigAtom, {
    ...config,
    hasUpdate: isNewerVersion(String(config.version ?? ''), localVersion),
    localVersion,
    unread_count: total,
  })
  return { total, config, localVersion }
}
