/*
 * Starts to track an item by itself when it is first rendered without a chase. The cached or
 * refreshed catalogue entry decides whether that makes sense; then the total is worked out and the
 * record from initChase is stored. The hook returns true until this one attempt ends, even when it
 * ends without storing anything.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { openItemChase } from '@/db/chase'
import { useText } from '@/i18n/i18n'
import { CHASE_REFRESH_INTERVAL, refreshChaseItem } from '@/search/airing/refresh'
import { searchDetail } from '@/search/detail'
import { chaseCacheAtom, loadChaseCache } from '@/state/chase-cache'
import { store } from '@/state/store'
import type { ChaseCacheEntry } from '@/types/chase'
import type { UserItem } from '@/types/record'
import { isPreviewEnded } from '@/utils/chase/compute'
import { positive } from '@/utils/chase/days'
import { initChase } from '@/utils/chase/rules'
import { chaseCacheKey, getChase, getItemTotal, hasAutoSource } from '@/utils/chase/tracking'
import { formatDateKey, toMillis } from '@/utils/days'
import { useDatabase } from '@/views/database-context'

/** How many episodes the catalogues know, 0 for none; the record's own number goes before them. */
export const totalOf = (item: UserItem, entry: ChaseCacheEntry | undefined): number =>
  getItemTotal(item) ?? ((entry?.tmdb && entry.tmdbTotal) || entry?.doubanTotal || 0)

async function freshEntry(item: UserItem): Promise<ChaseCacheEntry | undefined> {
  // The atom is read only after this, so that a stored entry is not taken for a missing one.
  await loadChaseCache()
  const entry = store.get(chaseCacheAtom)[chaseCacheKey(item)]
  const age = Date.now() - toMillis(entry?.fetchedAt)
  // An item without an automatic source is not refreshed, however old its entry is.
  return hasAutoSource(item) && age >= CHASE_REFRESH_INTERVAL ? refreshChaseItem(item) : entry
}

/** No catalogue has told of the series yet: tracked now, it would stay without its days. */
const isUnanswered = (item: UserItem, { isTv, tmdb, matched }: ChaseCacheEntry = {}): boolean =>
  hasAutoSource(item) && isTv === undefined && tmdb === undefined && matched !== null

/** Begins to track a series that is not tracked yet; true while the catalogues are asked for it. */
export function useChaseStart(item: UserItem): boolean {
  const database = useDatabase()
  const t = useText()
  const [starting, setStarting] = useState(() => getChase(item) === null)

  const start = useEffectEvent(async (isOpen: () => boolean) => {
    const entry = await freshEntry(item)
    // The screen may have closed during the wait, so this is asked again after each slow step that
    // comes before the write.
    if (!isOpen() || entry?.isTv === false || isPreviewEnded(entry)) return
    if (isUnanswered(item, entry)) return
    // totalOf gives 0 for an unknown total, hence || and not ??: the detail search runs only when
    // neither the record nor the catalogues have a number.
    const total = totalOf(item, entry) || positive((await searchDetail(item))?.episodes)
    if (!isOpen()) return
    const chase = initChase(entry, total, formatDateKey(new Date()))
    await openItemChase(database, item.id, chase, total || undefined, t('chase_progress_unit'))
  })
  // Holds the first value for good. With starting itself as the dependency, the effect would be
  // torn down as soon as the attempt ended.
  const [begins] = useState(starting)
  useEffect(() => {
    if (!begins) return
    let open = true
    start(() => open)
      .catch((error: unknown) => console.error('Failed to start chase', error))
      .finally(() => open && setStarting(false))
    // After this no new write begins and no state is set; a write already under way runs on.
    return () => {
      open = false
    }
  }, [begins])
  return starting
}
