import { useEffect, useState } from 'react'
import type { UserItem } from '@/types/record'
import { type EpisodeData, keepEpisodePosition } from '@/utils/episode-data'

const NONE: EpisodeData = {}

/** How far each file of a record has been played; where the record itself stands is kept with them. */
export function useEpisodePositions({ id, tickets }: UserItem): EpisodeData {
  const [positions, setPositions] = useState(NONE)
  const { driveId, fileId } = tickets.play ?? tickets
  const cursor = tickets.play?.cursor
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
