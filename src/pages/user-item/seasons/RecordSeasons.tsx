/*
 * Decides what stands in the place of a record's seasons: a placeholder, the seasons or nothing.
 * It joins the catalogue's seasons with the record's linked files and playing positions, and turns
 * a press on an episode into a call of the player.
 */
import { COMMON } from '@/constants/common'
import type { UserItem } from '@/types/record'
import type { CatalogueDetail } from '@/types/search'
import { navigation } from '@/utils/navigation'
import { mediaTypeOf } from '@/works/film-dates'
import { SeasonsToCome } from './SeasonsToCome'
import { UserItemSeasons } from './UserItemSeasons'
import { useEpisodePositions } from './useEpisodePositions'

interface Props {
  item: UserItem
  detail: CatalogueDetail
  /** The catalogue has not answered yet. */
  pending: boolean
}

/** Imported series have the id of their page at Letterboxd. */
const seriesId = ({ origin, did, extra }: UserItem): string =>
  origin === 'letterboxd' ? (extra.letterboxd?.tmdbId ?? '') : did

/**
 * Judged from the record alone, since this is needed before the catalogue has answered. Other
 * works get no placeholder while they wait.
 */
const hasSeasons = (item: UserItem): boolean =>
  item.type === COMMON.MOVIE &&
  ['tmdb', 'letterboxd'].includes(item.origin) &&
  mediaTypeOf(item, item.origin) === 'tv'

/** The seasons of a series that TMDB tells of; nothing for any other work. */
export function RecordSeasons({ item, detail, pending }: Props) {
  // As a hook it must run on every render, so it stands before the early returns.
  const positions = useEpisodePositions(item)
  const { seasons = [], seasonInfo } = detail
  if (pending && hasSeasons(item)) return <SeasonsToCome />
  if (seasons.length === 0 || !Array.isArray(seasonInfo)) return null
  // The id is also the key: another series mounts the list afresh, and the season chosen for the
  // former one is dropped with its state.
  const id = seriesId(item)
  return (
    <UserItemSeasons
      key={id}
      id={id}
      seasons={seasons}
      seasonInfo={seasonInfo}
      media={item.tickets}
      mediaCache={positions}
      onSeasonPlay={(file, episode) =>
        navigation.navigate('Player', {
          itemId: item.id,
          driveId: file.drive_id,
          fileId: file.file_id,
          playCursor: episode.cursor,
          season: episode.season_number,
          episode: episode.episode_number,
        })
      }
    />
  )
}
