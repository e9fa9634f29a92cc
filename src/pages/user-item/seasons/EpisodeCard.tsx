/*
 * Draws one episode as a picture with a time badge and a line for its name. Whether `onPlay` is
 * given decides both the play sign and whether the card reacts to presses. The exported card sizes
 * are also what the episode list and its placeholder reckon with.
 */
import { View } from 'react-native'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { EpisodeRecord } from '@/types/search'
import { convertToTimeFormat } from '@/utils/dates'

interface Props {
  episode: EpisodeRecord
  /** How far its file has been played. */
  cursor?: string | number
  /** Absent for an episode without a file. */
  onPlay?: () => void
}

/** An episode with its length; one that has a file can be played. */
export function EpisodeCard({ episode, cursor, onPlay }: Props) {
  const styles = useStyles()
  const { name, image, runtime } = episode
  // The runtime is multiplied by 60 before formatting, so 45 becomes 2700. A missing runtime
  // counts as 0.
  const length = convertToTimeFormat((runtime ?? 0) * 60)
  // A cursor of 0 is falsy, so an episode with a file that was not begun shows its length alone.
  const time = cursor ? `${convertToTimeFormat(cursor)} / ${length}` : length
  const content = (
    <>
      <View style={styles.picture}>
        <Image source={{ uri: image }} style={styles.still} lazy />
        {onPlay && (
          <View style={styles.sign}>
            <Icon name="play" size={26} color="#fff" />
          </View>
        )}
        <View style={styles.badge}>
          <Text style={styles.time}>{time}</Text>
        </View>
      </View>
      <Text style={styles.name} numberOfLines={1}>
        {name}
      </Text>
    </>
  )
  return onPlay ? (
    <Press
      style={styles.card}
      onPress={onPlay}
      accessibilityLabel={`${name}, ${time}`}
      testID="episode-card"
    >
      {content}
    </Press>
  ) : (
    <View style={styles.card} testID="episode-card">
      {content}
    </View>
  )
}

/**
 * List and placeholder add width and gap to one slot of 180 + 12 = 192. The list computes its
 * offsets from that, so a card drawn at another width would no longer sit where the list expects
 * it.
 */
export const CARD = { width: 180, height: 94, gap: 12 }
const SIGN = 44

/**
 * The sign is centred by arithmetic: (94 - 44) / 2 = 25 from the top and (180 - 44) / 2 = 68 from
 * the left. The gap is a right margin on every card, the last included, which the list takes off
 * its own right padding.
 */
const useStyles = createStyles(({ fonts }) => ({
  card: { width: CARD.width, marginRight: CARD.gap, gap: 6 },
  picture: { height: CARD.height, borderRadius: 8, overflow: 'hidden' },
  still: { width: '100%', height: '100%' },
  sign: {
    position: 'absolute',
    top: (CARD.height - SIGN) / 2,
    left: (CARD.width - SIGN) / 2,
    width: SIGN,
    height: SIGN,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: SIGN / 2,
    backgroundColor: 'rgba(0,0,0,0.56)',
  },
  badge: {
    position: 'absolute',
    right: 6,
    bottom: 6,
    paddingHorizontal: 6,
    paddingVertical: 1,
    borderRadius: 4,
    backgroundColor: 'rgba(0,0,0,0.64)',
  },
  time: { ...fonts.body, color: '#fff', fontVariant: ['tabular-nums'] },
  name: fonts.subtitle,
}))
