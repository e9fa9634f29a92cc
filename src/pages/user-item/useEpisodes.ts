import { useEffect, useState } from 'react'
import { useAlone } from '@/kit/useAlone'
import {
  getApplePodCastEpisodes,
  getPodcastEpisodesFromFeed,
  mergeEpisodes,
  type PodcastEpisodes,
} from '@/search/sites/apple-podcasts'

/** A podcast's episodes: the newest ones from the catalogue, the others from its own feed. */
export function useEpisodes(did: string) {
  /** Its feed's address is there until the feed has been read; null while the first ones load. */
  const [found, setFound] = useState<PodcastEpisodes | null>(null)
  const [attempt, setAttempt] = useState(1)
  const { busy: readingFeed, alone } = useAlone()

  // biome-ignore lint/correctness/useExhaustiveDependencies: every attempt asks anew
  useEffect(() => {
    let live = true
    void getApplePodCastEpisodes(did).then((answer) => live && setFound(answer))
    return () => {
      live = false
    }
  }, [did, attempt])

  const retry = () => {
    setFound(null)
    setAttempt(attempt + 1)
  }
  const readFeed = () =>
    alone(async () => {
      const { feedUrl } = found ?? {}
      if (!feedUrl) return
      const older = await getPodcastEpisodesFromFeed(feedUrl)
      if (older.length === 0) return
      setFound((last) =>
        last?.feedUrl === feedUrl
          ? { episodes: mergeEpisodes(last.episodes, older), feedUrl: '' }
          : last,
      )
    })
  return { episodes: found?.episodes, retry, readFeed, readingFeed }
}
