/*
 * Draws one work as a large card, with the cover at the left and the title, details and
 * description beside it. The whole card is a single button that hands the item back unchanged
 * through onItemPress.
 */
import { View } from 'react-native'
import { Image } from '@/kit/Image'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { SearchHit } from '@/types/search'
import { getItemThumbImage } from '@/utils/images'

interface Props {
  item: SearchHit
  onItemPress: (item: SearchHit) => void
}

/** One discovered work, large. */
export function HistoryCard({ item, onItemPress }: Props) {
  const styles = useStyles()
  // Absent and empty parts are dropped before joining, so no dot is left over: "2001" and "Press"
  // give "2001 · Press", a date alone gives "2001", and neither gives "", which hides the line.
  const meta = [item.pubdate, item.publisher].filter(Boolean).join(' · ')
  return (
    <Press
      style={styles.card}
      onPress={() => onItemPress(item)}
      accessibilityLabel={item.title}
      testID="discover-item"
    >
      <Image source={{ uri: getItemThumbImage(item) }} style={styles.picture} />
      <View style={styles.texts}>
        <Text style={styles.title} numberOfLines={1}>
          {item.title}
        </Text>
        {meta !== '' && (
          <Text style={styles.quiet} numberOfLines={1}>
            {meta}
          </Text>
        )}
        {item.description && (
          <Text style={styles.quiet} numberOfLines={2}>
            {item.description}
          </Text>
        )}
      </View>
    </Press>
  )
}

/**
 * The picture's 84 by 126 is exactly 2:3. The texts take the width that is left, which is where
 * long lines are cut.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    marginHorizontal: 16,
    padding: 12,
    borderRadius: 14,
    backgroundColor: colors.entryInner,
  },
  picture: { width: 84, height: 126, borderRadius: 8 },
  texts: { flex: 1, gap: 8 },
  title: { ...fonts.h4, fontWeight: '600' },
  quiet: { ...fonts.subtitle, color: colors.quietText },
}))
