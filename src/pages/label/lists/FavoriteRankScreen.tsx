/*
 * Shows the rankings that the user has collected as cards, with a strip of covers and the number
 * of works that the user has. The reader goes from the ranking rows to the works in them and then
 * to the user's matching records, so that one query serves all rankings. The cards draw from that
 * result alone, and a loading view stands in until there is one.
 */
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import type { Database } from '@/db/database'
import { ofKind } from '@/db/of-kind'
import { isNumbered } from '@/db/own-records'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Loading } from '@/kit/Loading'
import { EmptyView } from '@/kit/lists/EmptyView'
import { RowList } from '@/kit/lists/RowList'
import { Press } from '@/kit/Press'
import { Screen } from '@/kit/Screen'
import { Text } from '@/kit/Text'
import { readCollectedRank } from '@/services/platform-posts'
import { createStyles } from '@/theme/styles'
import { getImageUrl } from '@/utils/images'
import { finderAmong, numbersOf } from '@/utils/same-work'
import { openCollectedRank } from '@/views/collected-rank'
import { useAnswer } from '@/views/useLive'

/** As many covers as the widest card has room for. */
const MOST_COVERS = 20

/** The rankings with their works, and which of those the user has. */
async function readRanks(database: Database, uid: string) {
  const stored = await database
    .get('user_labels')
    .query((query) => ofKind(query.where('owner', '=', uid), 'collected'))
    .fetch()
  const ranks = stored.map((model) => {
    const row = model.toPureData()
    return { row, works: readCollectedRank(row).list }
  })
  // A work can bring several entries in its originList; the ids of them all count, over all
  // rankings.
  const all = ranks.flatMap(({ works }) => works.flatMap(({ originList }) => originList))
  // Rankings with the ids 1, 2 and 2, 3 ask for 1, 2 and 3 once each.
  const ids = [...new Set(all.map(({ id }) => id))]
  const records = await database
    .get('user_items')
    .query((query) => query.where('owner', '=', uid).where(isNumbered(ids)))
    .fetch()
  const findOwn = finderAmong(records)
  return ranks.map(({ row, works }) => {
    // The set holds the work objects themselves, not their ids. The card must look up the same
    // objects from works, as a copy of a work would not be found in it.
    return { row, works, done: new Set(works.filter((work) => findOwn(...numbersOf(work)))) }
  })
}

type Ranks = Awaited<ReturnType<typeof readRanks>>

/** The community's rankings that the user has collected, and how far they have come with them. */
export function FavoriteRankScreen() {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const { answer: ranks } = useAnswer(['user_labels', 'user_items'], readRanks)

  // The covers stop at MOST_COVERS, but the number counts the whole ranking: with 50 works of
  // which 30 are done, it shows 20 covers and says 30. The index in the key keeps apart covers
  // that have the same id.
  const renderRankingItem = ({ item: { row, works, done } }: { item: Ranks[number] }) => (
    <Press style={styles.card} onPress={() => openCollectedRank(row)} testID="collected-rank">
      <View style={styles.covers} aria-hidden>
        {works.slice(0, MOST_COVERS).map((work, index) => (
          <View key={`${index}-${work.id}`} style={styles.cell}>
            <Image source={{ uri: getImageUrl(work), id: work.id }} style={styles.cover} />
            <View style={[styles.veil, done.has(work) && styles.doneVeil]} />
          </View>
        ))}
      </View>
      <Text style={styles.count} numberOfLines={1}>
        {`${t('global_rank_finish')} ${done.size} ${t('rank_item_unit')}`}
      </Text>
      <Text style={styles.title} numberOfLines={1}>
        {row.content}
      </Text>
    </Press>
  )

  return (
    <Screen title={t('global_rank_collect')} placement="center" testID="collected-ranks">
      {ranks ? (
        <RowList
          data={ranks}
          renderItem={renderRankingItem}
          keyExtractor={({ row }) => row.id}
          contentContainerStyle={{ paddingBottom: bottom + 24 }}
          ListEmptyComponent={<EmptyView text={t('rank_favorite_empty')} />}
          testID="collected-list"
        />
      ) : (
        <Loading />
      )}
    </Screen>
  )
}

const useStyles = createStyles(({ colors, fonts, dark }) => {
  // Fills the parent; shared by the strip of covers and by the veil on each cover.
  const over = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 } as const
  const onCovers = {
    color: '#fff',
    textShadowColor: 'rgba(0,0,0,0.8)',
    textShadowOffset: { width: 0, height: 1 },
    textShadowRadius: 4,
  } as const
  // Cells are at least 36 wide and as high as the card, so a card 360 wide has room for 10;
  // further ones wrap below it and are cut off by its hidden overflow. The veil is lighter on
  // works that the user has, which makes them stand out.
  return {
    card: {
      height: 132,
      marginTop: 12,
      padding: 14,
      justifyContent: 'flex-end',
      borderRadius: 16,
      overflow: 'hidden',
      backgroundColor: colors.brand,
    },
    covers: { ...over, flexDirection: 'row', flexWrap: 'wrap' },
    cell: { flexGrow: 1, flexBasis: 36, height: '100%' },
    cover: { flex: 1 },
    veil: { ...over, backgroundColor: dark ? 'rgba(0,0,0,0.6)' : 'rgba(0,0,0,0.7)' },
    doneVeil: { backgroundColor: dark ? 'rgba(0,0,0,0.2)' : 'rgba(0,0,0,0.3)' },
    count: { ...fonts.body, ...onCovers },
    title: { ...fonts.h4, ...onCovers, fontWeight: '600' },
  }
})
