import type { ImportSetting } from '@/state/import-settings'
import { toMillis } from '@/utils/days'

// Asked at every start of the app, so it needs nothing of the engines.

const AUTO_SYNC_INTERVAL = 3_600_000

export const AUTOMATIC = {
  weread: {
    enabled: 'wereadAutoSync',
    account: 'wereadApiKey',
    lastSyncAt: 'wereadLastSyncAt',
    lastAttemptAt: 'wereadAutoAttemptAt',
  },
  douban: {
    enabled: 'doubanAutoSync',
    account: 'doubanUserId',
    lastSyncAt: 'doubanLastSyncAt',
    lastAttemptAt: 'doubanAutoAttemptAt',
  },
  letterboxd: {
    enabled: 'letterboxdAutoSync',
    account: 'letterboxdUsername',
    lastSyncAt: 'letterboxdLastSyncAt',
    lastAttemptAt: 'letterboxdAutoAttemptAt',
  },
} as const

export type Service = keyof typeof AUTOMATIC

interface Plan {
  enabled?: boolean
  account?: string
  lastSyncAt?: string
  lastAttemptAt?: string
  now: number
}

/** At most once an hour, however the last run ended. */
export function shouldAutoSync({
  enabled = false,
  account = '',
  lastSyncAt,
  lastAttemptAt,
  now,
}: Plan): boolean {
  if (!enabled || !account.trim()) return false
  // A clock that was once wrong must not keep the runs away until then.
  const past = [lastSyncAt, lastAttemptAt].map(toMillis).filter((time) => time <= now)
  return now - Math.max(0, ...past) >= AUTO_SYNC_INTERVAL
}

/** The services whose automatic run is due, in the order in which they start. */
export const dueServices = (setting: ImportSetting, now = Date.now()): Service[] =>
  (Object.keys(AUTOMATIC) as Service[]).filter((service) => {
    const names = AUTOMATIC[service]
    return shouldAutoSync({
      enabled: setting[names.enabled],
      account: setting[names.account],
      lastSyncAt: setting[names.lastSyncAt],
      lastAttemptAt: setting[names.lastAttemptAt],
      now,
    })
  })
