/*
 * Draws shimmering shapes in the layout of the season tabs and episode cards. Card sizes come from
 * the real card, and to screen readers the whole is a single progress bar.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { ShimmerPlaceholder } from '@/kit/ShimmerPlaceholder'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import { CARD } from './EpisodeCard'

/** Keeps the room of the seasons while the catalogue is asked: what stands below must not move. */
export function SeasonsToCome() {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const { width } = useAppSize()
  const shimmer = [colors.entryInner, colors.entryLine, colors.entryInner]
  // Rounded up so that the row reaches the edge: a width of 400 gives 400 / 192 = 2.08, hence 3
  // cards. What sticks out is cut off by the container.
  const cards = Math.ceil(width / (CARD.width + CARD.gap))
  return (
    <View
      style={styles.place}
      accessible
      role="progressbar"
      accessibilityLabel={t('spinner_loading')}
      testID="seasons-to-come"
    >
      <View style={styles.tabs}>
        <ShimmerPlaceholder width={60} shimmerColors={shimmer} shimmerStyle={styles.tab} />
      </View>
      <View style={styles.cards}>
        {Array.from({ length: cards }, (_, index) => (
          <ShimmerPlaceholder
            key={index}
            width={CARD.width}
            height={CARD.height}
            shimmerColors={shimmer}
            shimmerStyle={styles.card}
          />
        ))}
      </View>
      <Text style={styles.name}> </Text>
    </View>
  )
}

/**
 * These numbers follow the real list: 8 above, tabs 44 high, 8 between, then the card with 6
 * before its name. The blank text adds the height of the name's line. Change them together with
 * the originals.
 */
const useStyles = createStyles(({ fonts }) => ({
  place: { paddingTop: 8, overflow: 'hidden' },
  tabs: { height: 44, justifyContent: 'center', marginBottom: 8, paddingHorizontal: 16 },
  tab: { borderRadius: 4 },
  cards: { flexDirection: 'row', gap: CARD.gap, marginBottom: 6, paddingLeft: 16 },
  card: { flexShrink: 0, borderRadius: 8 },
  name: fonts.subtitle,
}))
