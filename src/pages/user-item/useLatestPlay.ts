import { useAtom } from 'jotai'
import { useEffect } from 'react'
import { baseOf } from '@/db/play-place'
import { isSame } from '@/db/sync/merge-entries'
import { type Play, playedAtom } from '@/state/played'
import type { UserItem } from '@/types/record'

/** What was played last and how far, also while that is still on its way to the record. */
export function useLatestPlay({ id, tickets }: UserItem): Play | null | undefined {
  const [played, setPlayed] = useAtom(playedAtom)
  const isMine = played?.itemId === id
  const isAhead = isMine && isSame(played.before, baseOf(tickets))
  // A file that is linked again later would meet its old place.
  const isStored = isMine && !isAhead
  useEffect(() => {
    if (isStored) setPlayed(null)
  }, [isStored, setPlayed])
  return isAhead ? played.play : tickets.play
}
