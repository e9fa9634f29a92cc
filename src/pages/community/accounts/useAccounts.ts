/*
 * Loads the platform accounts when the page comes into sight and hands the result to the caller as
 * well as keeping it. A failed request counts as an empty list.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { getPlatformAccounts } from '@/services/platform'
import { currentSession } from '@/services/session'
import type { PlatformAccountRecord } from '@/types/platform'

/** All platform accounts. Whoever shows none of them asks again at the next sight. */
export function useAccounts(
  inSight: boolean,
  take?: (accounts: readonly PlatformAccountRecord[]) => void,
) {
  const [accounts, setAccounts] = useState<readonly PlatformAccountRecord[]>([])
  const [loading, setLoading] = useState(true)
  // A ref changes at once, whereas the loading state would still be old for a second call in the
  // same render.
  const asking = useRef(false)

  const load = async () => {
    if (asking.current) return
    asking.current = true
    const session = currentSession()
    setLoading(true)
    // The client has logged it.
    const found = await getPlatformAccounts().catch(() => [])
    asking.current = false
    // The caller gets the accounts before they are stored, and not at all once the session has
    // ended.
    if (session.lasts()) take?.(found)
    setAccounts(found)
    setLoading(false)
  }
  // Reads the latest accounts without making them a dependency, so an empty answer does not start
  // a loop of requests.
  const loadMissing = useEffectEvent(() => {
    if (accounts.length === 0) void load()
  })
  useEffect(() => {
    if (inSight) loadMissing()
  }, [inSight])

  return { accounts, loading, load }
}
