import { useRef, useState } from 'react'
import { FlatList, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Text } from '@/kit/Text'
import type { DriveEntry } from '@/platform/cloud-drive'
import { getTvSeason } from '@/search/sites/tmdb'
import { createStyles, useTheme } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import type { UserItemTickets } from '@/types/record'
import type { EpisodeRecord, SeasonRecord } from '@/types/search'
import type { EpisodeData } from '@/utils/episode-data'
import { whileLoading } from '@/utils/toast'
import { CARD, EpisodeCard } from './EpisodeCard'
import { SeasonTabs } from './SeasonTabs'
import { useEpisodeFiles } from './useEpisodeFiles'

/** An episode with the place at which its file was left. */
type PlayedEpisode = EpisodeRecord & { cursor: string | number }

interface Props {
  /** The series at TMDB. */
  id: string
  seasons: readonly SeasonRecord[]
  /** The episodes of the newest season. */
  seasonInfo: readonly EpisodeRecord[]
  media: UserItemTickets
  /** How far each file has been played. */
  mediaCache: EpisodeData
  onSeasonPlay: (file: DriveEntry, episode: PlayedEpisode) => void
}

/** The seasons of a series, and the episodes of one of them. */
export function UserItemSeasons({
  id,
  seasons,
  seasonInfo,
  media,
  mediaCache,
  onSeasonPlay,
}: Props) {
  const styles = useStyles()
  const theme = useTheme()
  const t = useText()
  const { width } = useAppSize()
  const files = useEpisodeFiles(media)
  const sorted = [...seasons].sort((a, b) => b.season_number - a.season_number)
  // The linked folder is taken to hold the season that the catalogue tells of first.
  const newest = seasonInfo[0]?.season_number
  const [shown, setShown] = useState<{
    season: number | undefined
    /** Null when they could not be had. */
    episodes: readonly EpisodeRecord[] | null
  }>(() => {
    const known = sorted.some(({ season_number }) => season_number === newest)
    return { season: known ? newest : sorted[0]?.season_number, episodes: seasonInfo }
  })
  const latest = useRef(0)

  const choose = (season: number) => {
    latest.current += 1
    const turn = latest.current
    return whileLoading(async () => {
      const answer = await getTvSeason(id, String(season))
      // Another one may have been chosen while this one was slow.
      if (turn !== latest.current) return
      setShown({ season, episodes: Array.isArray(answer) ? answer : null })
    })
  }

  const { season, episodes } = shown
  const renderEpisode = ({ item: episode }: { item: EpisodeRecord }) => {
    const file = episode.season_number === newest ? files.get(episode.episode_number) : undefined
    if (!file) return <EpisodeCard episode={episode} />
    const cursor = mediaCache[file.file_id] ?? 0
    return (
      <EpisodeCard
        episode={episode}
        cursor={cursor}
        onPlay={() => onSeasonPlay(file, { ...episode, cursor })}
      />
    )
  }
  return (
    <View style={styles.strip}>
      <SeasonTabs seasons={sorted} chosen={season} onChoose={choose} />
      {episodes?.length ? (
        <FlatList
          // Another season begins at its start.
          key={season}
          horizontal
          data={episodes}
          extraData={[theme, files, mediaCache]}
          keyExtractor={(episode) => String(episode.id)}
          renderItem={renderEpisode}
          getItemLayout={(_data, index) => ({ length: SLOT, offset: MARGIN + SLOT * index, index })}
          initialNumToRender={Math.ceil(width / SLOT)}
          windowSize={5}
          // Else phones with Android turn the page around it.
          nestedScrollEnabled={episodes.length * SLOT > width}
          showsHorizontalScrollIndicator={false}
          contentContainerStyle={styles.episodes}
          testID="season-episodes"
        />
      ) : (
        <View style={styles.none}>
          {episodes ? (
            <Text style={styles.empty}>{t('empty')}</Text>
          ) : (
            <Button
              kind="plain"
              title={t('entry_load')}
              onPress={season === undefined ? undefined : () => choose(season)}
              testID="season-retry"
            />
          )}
        </View>
      )}
    </View>
  )
}

const SLOT = CARD.width + CARD.gap
const MARGIN = 16

const useStyles = createStyles(({ colors, fonts }) => ({
  strip: { gap: 8, paddingTop: 8 },
  // The last card brings a gap of its own.
  episodes: { paddingLeft: MARGIN, paddingRight: MARGIN - CARD.gap },
  none: { minHeight: 120, alignItems: 'center', justifyContent: 'center' },
  empty: { ...fonts.subtitle, color: colors.quietText },
}))
