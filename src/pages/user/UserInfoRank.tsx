import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { asWhole, idOf } from '@/kit/lists/pages'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { usePagedList } from '@/kit/lists/usePagedList'
import { Text } from '@/kit/Text'
import { getUserRankings, type UserRanking } from '@/services/rankings'
import { createStyles, useTheme } from '@/theme/styles'
import { getLabelThumbImage, isOssImageUrl } from '@/utils/images'
import type { UserTab } from './useProfile'

/** The lists that a user has made, to be looked at. */
export function UserInfoRank({ id, onLoad }: UserTab) {
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const { list } = usePagedList(
    idOf,
    asWhole(() => {
      onLoad()
      return getUserRankings(id)
    }),
  )
  return (
    <RefreshListView
      {...list}
      renderItem={({ item }) => <RankingRow ranking={item} />}
      ListEmptyText={t('user_info_rank_empty')}
      contentContainerStyle={{ paddingTop: 4, paddingBottom: bottom }}
      testID="user-lists"
    />
  )
}

function RankingRow({ ranking: { content, img, itemCount } }: { ranking: UserRanking }) {
  const styles = useStyles()
  const t = useText()
  return (
    <View style={styles.row}>
      <View style={styles.stack} aria-hidden>
        <View style={[styles.card, styles.back]} />
        <View style={[styles.card, styles.middle]} />
        <Front name={content.trim()} img={img} />
      </View>
      <View style={styles.texts}>
        <Text style={styles.name} numberOfLines={1}>
          {content}
        </Text>
        <Text style={styles.count}>{t('user_info_rank_item_count', { count: itemCount })}</Text>
      </View>
    </View>
  )
}

function Front({ name, img }: { name: string; img: string }) {
  const styles = useStyles()
  const { colors } = useTheme()
  if (isOssImageUrl(img)) {
    return <Image source={{ uri: getLabelThumbImage(img) }} style={styles.card} lazy />
  }
  const [first] = name
  return (
    <View style={[styles.card, styles.front]}>
      {first ? (
        <Text style={styles.letter}>{first}</Text>
      ) : (
        <Icon name="bookmark-outline" size={22} color={colors.brandText} />
      )}
    </View>
  )
}

const CARD = 48

const useStyles = createStyles(({ colors, fonts }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    marginHorizontal: 12,
    marginBottom: 10,
    padding: 12,
    borderRadius: 8,
    backgroundColor: colors.card,
  },
  stack: { width: CARD, height: CARD, marginVertical: 4, marginHorizontal: 8 },
  card: { position: 'absolute', width: CARD, height: CARD, borderRadius: 8 },
  back: { backgroundColor: colors.entryLine, transform: [{ translateX: -5 }, { rotate: '-4deg' }] },
  middle: { backgroundColor: colors.entryLine, transform: [{ translateX: 5 }, { rotate: '3deg' }] },
  front: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.entryInner },
  letter: { ...fonts.h3, fontWeight: '600', color: colors.brandText },
  texts: { flex: 1, gap: 4 },
  name: { ...fonts.h4 },
  count: { ...fonts.body, color: colors.quietText },
}))
