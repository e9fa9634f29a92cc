import { useEffect, useState } from 'react'
import type { UserItem } from '@/types/record'
import { type EpisodeData, keepEpisodePosition } from '@/utils/episode-data'
import { useLatestPlay } from '../useLatestPlay'

const NONE: EpisodeData = {}

/** How far each file of a record has been played; where the record itself stands is kept with them. */
export function useEpisodePositions(item: UserItem): EpisodeData {
  const { id, tickets } = item
  const [positions, setPositions] = useState(NONE)
  const play = useLatestPlay(item)
  const { driveId, fileId } = play ?? tickets
  const cursor = play?.cursor
  const played = driveId ? fileId : undefined
  useEffect(() => {
    if (!played) return
    let live = true
    void keepEpisodePosition(id, played, cursor).then((next) => live && setPositions(next))
    return () => {
      live = false
    }
  }, [id, played, cursor])
  if (!played) return NONE
  // The newest one shows before it is kept.
  return cursor === undefined ? positions : { ...positions, [played]: cursor }
}
