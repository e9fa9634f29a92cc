/*
 * Shows a ranking that arrives whole in the route's parameters, so nothing is fetched for the
 * works themselves. What has to be waited for is the map of the user's own records: until it is
 * there a loading sign takes the list's place, and afterwards each row gets its record's id from
 * it. The star in the header works independently of that.
 */
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { column } from '@/kit/frames'
import { Loading } from '@/kit/Loading'
import { EmptyView } from '@/kit/lists/EmptyView'
import { RowList } from '@/kit/lists/RowList'
import { Screen } from '@/kit/Screen'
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
  // The page is a component of its own because its styles are read from the context, which must
  // already hold the light theme by then.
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
  // `kept` is keyed by the entry objects, so rows must be drawn from the very `rank.list` that was
  // given to `useKeptWorks`. `extraData` has the rows drawn again when marks change while the list
  // stays the same. Entries with an empty id are keyed by position.
  return (
    <Screen
      title={rank.title}
      placement="center"
      theme="light"
      rightComponent={<RankStar rank={rank} />}
      testID="rank-detail"
    >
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
    </Screen>
  )
}

const useStyles = createStyles(() => ({
  list: { flex: 1, ...column },
}))
