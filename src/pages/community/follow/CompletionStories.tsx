/*
 * Renders completed works as a row of small cards, each with cover, title, stars, nickname and
 * time. The row is memoised on its data array, so a parent that passes the same array again does
 * not render the cards anew. Empty strings in a record mean that a part is left out or replaced,
 * not that the card is dropped.
 */
import { memo } from 'react'
import { View } from 'react-native'
import { Image } from '@/kit/Image'
import { Strip } from '@/kit/Strip'
import { Text } from '@/kit/Text'
import { TimeAgo } from '@/kit/TimeAgo'
import { createStyles } from '@/theme/styles'
import type { FollowCompletion } from '@/types/community'
import { getItemThumbImage } from '@/utils/images'
import { ItemStar } from '@/views/ItemStar'

/** The works that others have completed lately, side by side. */
export const CompletionStories = memo(function CompletionStories({
  data,
}: {
  /**
   * Replace this array instead of changing it in place, since memo compares it by identity. A
   * record without user_item_id gets a key from owner and position, which keeps two works of one
   * owner apart.
   */
  data: readonly FollowCompletion[]
}) {
  const styles = useStyles()
  // Without data there is no strip at all, so its padding leaves no gap above the list.
  if (data.length === 0) return null
  return (
    <Strip contentContainerStyle={styles.strip} testID="completions">
      {data.map((completion, index) => (
        <Story key={completion.user_item_id || `${completion.owner_id}-${index}`} {...completion} />
      ))}
    </Strip>
  )
})

function Story({ item_image, item_title, thumb, nickname, etime }: FollowCompletion) {
  const styles = useStyles()
  // The image field may hold a colour such as '#aabbcc' instead of an address. That paints the
  // cover; an empty field leaves it in the neutral background of the style, and neither loads an
  // image.
  const isColor = item_image.startsWith('#')
  return (
    <View style={styles.card}>
      {isColor || item_image === '' ? (
        <View style={[styles.cover, isColor && { backgroundColor: item_image }]} />
      ) : (
        <Image
          source={{ uri: getItemThumbImage({ image: item_image, customImage: '' }) }}
          style={styles.cover}
          lazy
        />
      )}
      <View style={styles.texts}>
        <Text style={styles.title} numberOfLines={1}>
          {item_title}
        </Text>
        <View style={styles.line}>
          <ItemStar thumb={thumb} />
          <Text style={styles.small} numberOfLines={1}>
            {nickname}
          </Text>
        </View>
        {etime !== '' && <TimeAgo style={styles.small} numberOfLines={1} time={etime} />}
      </View>
    </View>
  )
}

/**
 * Of the 188 in width, 16 go to padding, 44 to the cover and 10 to the gap, which leaves 118 for
 * the texts. The small text may shrink so that a long nickname is cut beside the stars.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  strip: { gap: 10, paddingHorizontal: 12, paddingBottom: 10 },
  card: {
    width: 188,
    flexDirection: 'row',
    gap: 10,
    padding: 8,
    borderRadius: 8,
    backgroundColor: colors.card,
  },
  cover: { width: 44, height: 62, borderRadius: 4, backgroundColor: colors.subBackground },
  texts: { flex: 1, justifyContent: 'center', gap: 4 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  title: { ...fonts.subtitle, fontWeight: '600' },
  small: { ...fonts.body, flexShrink: 1, color: colors.quietText },
}))
