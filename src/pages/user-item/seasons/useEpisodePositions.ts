import { useEffect, useState } from 'react'
import type { UserItem } from '@/types/record'
import { type EpisodeData, keepEpisodePosition } from '@/utils/episode-data'
import { useLastPlay } from '../useLastPlay'

const NONE: EpisodeData = {}

/** How far each file of a record has been played; where the record itself stands is kept with them. */
export function useEpisodePositions(item: UserItem): EpisodeData {
  const { id, tickets } = item
  const [positions, setPositions] = useState(NONE)
  const play = useLastPlay(item)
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
  return played ? positions : NONE
}
