/*
 * Shows the recommended works of a year as one pressable card: a title and total, up to three
 * covers, and a box with the number of the rest. Pressing anywhere on it opens the person's items
 * for that year in recommend mode. Cover falls back to the title where a work has no image.
 */
import { View } from 'react-native'
import { COMMON } from '@/constants/common'
import type { RecommendedItem } from '@/db/user-item-queries'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { getItemThumbImage } from '@/utils/images'
import { TYPE_KEY_TO_CODE } from '@/utils/item-types'
import { navigation } from '@/utils/navigation'
import { usePanelCard } from './ChartCard'

/**
 * The works beyond these are counted in the last box.
 */
const COVERS = 3

interface Props {
  year: number
  works: readonly RecommendedItem[]
}

/** The year's works with five stars, book by book and film by film. */
export function Recommended({ year, works }: Props) {
  const styles = useStyles()
  const card = usePanelCard()
  const t = useText()
  // Groups the works in the order of the tabs and keeps the given order within a type. A work
  // whose type has no tab drops out, which is why the total is taken from this list and not from
  // works.
  const inOrder = COMMON.TABS.flatMap((key) =>
    works.filter(({ type }) => type === TYPE_KEY_TO_CODE[key]),
  )
  // The card vanishes when nothing is left. This has to stay below the hooks, which must run on
  // every render.
  if (inOrder.length === 0) return null
  const title = t('statistic_recommend')
  const total = t('statistic_recommend_total', { count: inOrder.length })
  // Zero or less when the covers show everything: 2 works give -1 and no box, 5 works give 2 and
  // "+2".
  const others = inOrder.length - COVERS
  return (
    <Press
      style={[card.card, styles.card]}
      onPress={() => navigation.navigate('PersonItem', { year, thumb: 5, recommendMode: true })}
      pressedOpacity={0.8}
      accessibilityLabel={`${title}, ${total}`}
      testID="recommended"
    >
      <View style={styles.words}>
        <Text style={card.title}>{title}</Text>
        <Text style={styles.total}>{total}</Text>
      </View>
      <View style={styles.covers}>
        {inOrder.slice(0, COVERS).map((work) => (
          <Cover key={work.id} work={work} />
        ))}
        {others > 0 && (
          <View style={[styles.cover, styles.box, styles.others]}>
            <Text style={styles.more}>+{others}</Text>
          </View>
        )}
      </View>
    </Press>
  )
}

function Cover({ work }: { work: RecommendedItem }) {
  const styles = useStyles()
  // The row's custom_image is passed under the name customImage as well, beside the work's own
  // fields.
  const uri = getItemThumbImage({ ...work, customImage: work.custom_image })
  if (uri) return <Image source={{ uri }} style={styles.cover} />
  return (
    <View style={[styles.cover, styles.box]}>
      <Text style={styles.title} numberOfLines={3}>
        {work.title}
      </Text>
    </View>
  )
}

/**
 * The covers wrap below the words when both don't fit on one line. The box for the rest comes
 * later in the style list than cover, so its automatic width wins and a long number can widen it
 * beyond 36.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  card: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  words: { flexGrow: 1, flexShrink: 1, gap: 4 },
  total: { ...fonts.subtitle, color: colors.quietText },
  covers: { flexDirection: 'row', gap: 6 },
  cover: { width: 36, height: 52, borderRadius: 4 },
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    padding: 2,
    backgroundColor: colors.entryInner,
  },
  others: { width: 'auto', minWidth: 36, paddingHorizontal: 5 },
  title: { ...fonts.label, textAlign: 'center', color: colors.quietText },
  more: { ...fonts.subtitle, fontWeight: '600', color: colors.quietText },
}))
