import { useAtom } from 'jotai'
import { useEffect } from 'react'
import { baseOf, type Play } from '@/db/play-place'
import { isSame } from '@/db/sync/merge-entries'
import { playedAtom } from '@/state/played'
import type { UserItem } from '@/types/record'

/** What was played last of a record. A place that is still on its way there counts already. */
export function useLastPlay({ id, tickets }: UserItem): Play | null | undefined {
  const [played, setPlayed] = useAtom(playedAtom)
  const isOwn = played?.itemId === id
  const hasArrived = isOwn && isSame(played.play, tickets.play)
  useEffect(() => {
    // Else it would show again should the record ever be as it was before.
    if (hasArrived) setPlayed(null)
  }, [hasArrived, setPlayed])
  return isOwn && isSame(played.before, baseOf(tickets)) ? played.play : tickets.play
}
