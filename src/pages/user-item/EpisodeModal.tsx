import { FlashList } from '@shopify/flash-list'
import { useState } from 'react'
import { useWindowDimensions } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { EmptyView } from '@/kit/lists/EmptyView'
import { Dialog, useCloseDialog } from '@/kit/overlays/Dialog'
import { PickerAction, PickerBar, SheetTitle } from '@/kit/overlays/PickerBar'
import { SheetIconButton } from '@/kit/overlays/SheetHeader'
import { Press } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { PodcastEpisode } from '@/types/search'
import { convertToTimeFormat, DateFormatter } from '@/utils/dates'
import { toMillis } from '@/utils/days'
import { LoadingBars } from './LoadingBars'
import { useEpisodes } from './useEpisodes'

interface ListProps {
  /** The podcast's id at its catalogue. */
  did: string
  /** Called when the sheet has begun to close. */
  onSelect: (episode: PodcastEpisode) => void
}

interface Props extends ListProps {
  visible: boolean
  onClose: () => void
}

/** The episodes of a podcast, of which one can be picked. */
export function EpisodeModal({ visible, onClose, ...list }: Props) {
  const t = useText()
  const { height } = useWindowDimensions()
  return (
    <Dialog
      visible={visible}
      bottom
      containerStyle={{ height: height * 0.7, paddingBottom: 0 }}
      onDismiss={onClose}
      accessibilityLabel={t('podcast_episode_title')}
      testID="episodes"
    >
      <Episodes {...list} />
    </Dialog>
  )
}

const BARS = [260, 180, 240, 200, 250, 170]

function Episodes({ did, onSelect }: ListProps) {
  const styles = useStyles()
  const theme = useTheme()
  const t = useText()
  const close = useCloseDialog()
  const { episodes, retry, readFeed, readingFeed } = useEpisodes(did)
  const [reversed, setReversed] = useState(false)

  const select = (episode: PodcastEpisode) => {
    close()
    onSelect(episode)
  }
  return (
    <>
      <PickerBar centered>
        <PickerAction secondary onPress={close} testID="episodes-cancel">
          {t('cancel')}
        </PickerAction>
        <SheetTitle>{t('podcast_episode_title')}</SheetTitle>
        <SheetIconButton
          name={reversed ? 'sort-calendar-ascending' : 'sort-calendar-descending'}
          onPress={() => setReversed(!reversed)}
          accessibilityLabel={t('record_sort')}
          testID="episodes-order"
        />
      </PickerBar>
      {!episodes && <LoadingBars widths={BARS} style={styles.bars} />}
      {episodes?.length === 0 && (
        <EmptyView text={t('podcast_episode_empty')}>
          <Button
            kind="secondary"
            title={t('podcast_episode_retry')}
            onPress={retry}
            testID="episodes-retry"
          />
        </EmptyView>
      )}
      {episodes && episodes.length > 0 && (
        <FlashList
          // Another order begins at its own top.
          key={String(reversed)}
          data={reversed ? episodes.toReversed() : episodes}
          extraData={theme}
          renderItem={({ item }) => <EpisodeRow episode={item} onPress={() => select(item)} />}
          // The oldest ones are at the end only in this order.
          onEndReached={reversed ? undefined : readFeed}
          onEndReachedThreshold={0.8}
          ListFooterComponent={readingFeed ? <Spinner style={styles.more} /> : null}
          contentContainerStyle={styles.list}
          testID="episode-list"
        />
      )}
    </>
  )
}

function EpisodeRow({ episode, onPress }: { episode: PodcastEpisode; onPress: () => void }) {
  const styles = useStyles()
  const { title, pubDate, duration } = episode
  const meta = [
    toMillis(pubDate) ? DateFormatter(pubDate) : '',
    duration > 0 ? convertToTimeFormat(duration) : '',
  ]
  const text = meta.filter(Boolean).join(' · ')
  return (
    <Press style={styles.row} onPress={onPress} testID="episode">
      <Text numberOfLines={2}>{title}</Text>
      {text !== '' && <Text style={styles.meta}>{text}</Text>}
    </Press>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  bars: { gap: 20, padding: 20 },
  list: { paddingBottom: 24 },
  row: {
    minHeight: 60,
    justifyContent: 'center',
    gap: 4,
    marginHorizontal: 20,
    paddingVertical: 12,
    borderBottomWidth: 1,
    borderBottomColor: colors.entryLine,
  },
  meta: { ...fonts.body, color: colors.quietText, fontVariant: ['tabular-nums'] },
  more: { paddingVertical: 16 },
}))
