/*
 * Shows one of four things for a series: nothing, a note that it has ended, a button that looks up
 * its air dates, or a headline of how far it is out. The choice comes from chaseEntryState, fed
 * with the item, the shared cache entry and the current time. A press on the button may first
 * fetch the dates; the result then either opens the Chase page or, for an ended series, is stored
 * as the total of episodes.
 */
import { useIsFocused } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useEffect, useRef, useState } from 'react'
import { fillItemTotal } from '@/db/chase'
import { useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { useNow } from '@/kit/useNow'
import { prefetchChaseItem } from '@/search/airing/refresh'
import { chaseCacheAtom, loadChaseCache } from '@/state/chase-cache'
import { createStyles } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import { chaseHeadline, computeChase } from '@/utils/chase/compute'
import {
  chaseCacheKey,
  chaseEntryState,
  getChaseSummary,
  getItemTotal,
  shouldPrefetchChase,
} from '@/utils/chase/tracking'
import { navigation } from '@/utils/navigation'
import { useDatabase } from '@/views/database-context'
import { HeaderButton } from './HeaderButton'

interface Props {
  item: UserItem
  /** As many as the catalogue knows, or else the record. */
  episodes: number
}

/** Leads to the air dates of a series and tells how far it is out. */
export function ChaseEntry({ item, episodes }: Props) {
  const styles = useStyles()
  const t = useText()
  const database = useDatabase()
  const now = useNow()
  const entry = useAtomValue(chaseCacheAtom)[chaseCacheKey(item)]
  const [loading, setLoading] = useState(false)
  // A ref, because begin goes on after an await and would otherwise see the focus of the render in
  // which it was pressed. Leaving or unmounting sets it to false.
  const focused = useRef(true)
  const isFocused = useIsFocused()
  // Here void keeps the effect from returning the call's result, which React would take for a
  // cleanup.
  useEffect(() => void loadChaseCache(), [])
  useEffect(() => {
    focused.current = isFocused
    return () => {
      focused.current = false
    }
  }, [isFocused])

  // The hooks stand above this line because the early returns below would otherwise change their
  // number between renders.
  const state = chaseEntryState(item, episodes, entry, loading, now)
  if (state === 'hidden') return null
  if (state === 'ended') {
    // The item's own total goes first, then the one worked out from the cache; with 0 the note
    // names no number.
    const count = getItemTotal(item) ?? computeChase({}, entry, now).updatedTo
    return (
      <Text style={styles.ended} testID="item-chase-ended">
        {count > 0 ? t('chase_ended_total', { count }) : t('chase_ended')}
      </Text>
    )
  }

  const open = () => navigation.navigate('Chase', { id: item.id })
  const begin = async () => {
    if (!shouldPrefetchChase(item, episodes, entry)) return open()
    setLoading(true)
    // A failure becomes undefined, so the button stops being busy and the state is judged without
    // an entry.
    const found = await prefetchChaseItem(item).catch(() => undefined)
    setLoading(false)
    // Time has passed during the fetch, and now and entry still belong to the render of the press,
    // so both are replaced.
    const moment = new Date()
    const next = chaseEntryState(item, episodes, found, false, moment)
    // Opens only if the user is still on this page; the total of an ended series is stored either
    // way.
    if (next === 'entry' && focused.current) open()
    if (next !== 'ended') return
    const { updatedTo } = computeChase({}, found, moment)
    await fillItemTotal(database, item.id, updatedTo).catch((error: unknown) => {
      console.warn('[episode total]:', error)
    })
  }

  // Nothing is out yet before the start, so the summary is fixed at 0 without asking the cache.
  const summary =
    state === 'upcoming'
      ? { updatedTo: 0, ended: false, upcoming: true }
      : getChaseSummary(item, entry, now)
  if (!summary) {
    return (
      <HeaderButton
        icon="television-play"
        title={t('chase_title')}
        busy={loading}
        onPress={begin}
        testID="item-chase"
      />
    )
  }
  const { key, count } = chaseHeadline(summary)
  return (
    <HeaderButton title={t(key, { count })} leads onPress={open} testID="item-chase-headline" />
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  ended: { ...fonts.subtitle, color: colors.quietText },
}))
