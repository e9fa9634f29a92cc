import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { CommonHeader } from '@/kit/CommonHeader'
import { Loading } from '@/kit/Loading'
import { EmptyView } from '@/kit/lists/EmptyView'
import { RowList } from '@/kit/lists/RowList'
import { useParams } from '@/kit/useParams'
import { createStyles, ThemeContext, useTheme } from '@/theme/styles'
import { inLight } from '@/theme/theme'
import type { PublicRank } from '@/types/platform'
import { RankStar } from './RankStar'
import { RankWork } from './RankWork'
import { useKeptWorks } from './useKeptWorks'

/** A public ranking: its works in order, and which of them the user keeps. */
export function RankDetailScreen() {
  const rank = useParams('RankDetail')
  return (
    <ThemeContext value={inLight(useTheme())}>
      <RankPage rank={rank} />
    </ThemeContext>
  )
}

function RankPage({ rank }: { rank: PublicRank }) {
  const styles = useStyles()
  const { bottom } = useSafeAreaInsets()
  const kept = useKeptWorks(rank.list)
  return (
    <View style={styles.page} testID="rank-detail">
      <CommonHeader
        title={rank.title}
        placement="center"
        theme="light"
        rightComponent={<RankStar rank={rank} />}
      />
      {kept ? (
        <RowList
          data={rank.list}
          renderItem={({ item }) => <RankWork work={item} recordId={kept.get(item)} />}
          keyExtractor={({ id }, index) => id || String(index)}
          extraData={kept}
          contentContainerStyle={{ paddingTop: 8, paddingBottom: bottom + 8 }}
          ListEmptyComponent={<EmptyView />}
          style={styles.list}
          testID="ranked-works"
        />
      ) : (
        <Loading />
      )}
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.pageBackground },
  list: { flex: 1, width: '100%', maxWidth: 720, alignSelf: 'center' },
}))
