/*
 * Lists users with the number of days on which they kept records, page by page from the server.
 * `ask` is made once outside the component and turns the service's answer into what the paged list
 * takes; `usePagedList` runs it and supplies the list view's props. The two lines on top are
 * worked out on the device from today's date, not taken from the answer.
 */
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { byNumber } from '@/kit/lists/pages'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { usePagedList } from '@/kit/lists/usePagedList'
import { Press } from '@/kit/Press'
import { Screen } from '@/kit/Screen'
import { Text } from '@/kit/Text'
import { UserAvatar } from '@/kit/UserAvatar'
import { getDailyRecord } from '@/services/daily-records'
import { createStyles } from '@/theme/styles'
import type { DailyRecord } from '@/types/community'
import { shiftDateKey } from '@/utils/days'
import { navigation } from '@/utils/navigation'
import { useToday } from '@/views/calendar/useToday'

const PAGE = 20
/**
 * A user stands in the list once, so the owner serves as the row's identity, both for paging and
 * for the list.
 */
const ownerOf = ({ owner }: DailyRecord): string => owner

const ask = byNumber(PAGE, ownerOf, async (page, size) => {
  const { items: list, failed } = await getDailyRecord(page, size)
  // The answer does not tell whether more follows, so a full page is taken as a sign of it. 20
  // records lead to another request, 13 end the list; a total of exactly 40 costs a third request
  // that comes back empty.
  return { list, hasMore: list.length === size, failed }
})

/** On how many days of the month users have kept records, as the server counts them. */
export function RankScreen() {
  const styles = useStyles()
  const { bottom } = useSafeAreaInsets()
  const { list } = usePagedList(ownerOf, ask)
  // The count runs up to yesterday, and the month is taken from that day as well. On 2024-03-01
  // yesterday is 2024-02-29, so the heading still names month 2; `Number` drops the leading zero
  // of `02`. `useToday` supplies the day from which both lines are derived.
  const yesterday = shiftDateKey(useToday(), -1)
  return (
    <Screen title="Nomra榜" testID="community-rank">
      <View style={styles.period}>
        <Text style={styles.small}>
          {`统计${Number(yesterday.slice(5, 7))}月发生记录的天数(试运行)`}
        </Text>
        <Text style={styles.small}>{`统计截止日期:${yesterday}`}</Text>
      </View>
      <RefreshListView
        {...list}
        renderItem={({ item }) => <RankRow record={item} />}
        ListEmptyText="正在酝酿中～"
        contentContainerStyle={{ paddingBottom: bottom + 14 }}
        testID="ranked-users"
      />
    </Screen>
  )
}

function RankRow({
  record: { owner, avatar, nickname, updatedAt, record },
}: {
  record: DailyRecord
}) {
  const styles = useStyles()
  // The avatar goes along, so the user's page has it at hand before it has loaded anything.
  const open = () => navigation.navigate('UserInfo', { id: owner, info: { avatar } })
  return (
    <Press style={styles.row} onPress={open} testID={`rank-${owner}`}>
      <UserAvatar avatar={avatar} />
      <View style={styles.texts}>
        <Text style={styles.name} numberOfLines={1}>
          {nickname}
        </Text>
        {updatedAt !== '' && (
          <Text style={styles.small} numberOfLines={1}>
            {`最近更新：${updatedAt}`}
          </Text>
        )}
      </View>
      <View style={styles.count}>
        <Text style={styles.days}>{record}</Text>
        <Text style={styles.small}>天</Text>
      </View>
    </Press>
  )
}

/**
 * The period's two texts stand at opposite ends of a line and wrap below each other when it is too
 * narrow. `texts` takes the width that avatar and count leave, which keeps the counts at the right
 * edge.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  period: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: 12,
    rowGap: 4,
    paddingHorizontal: 16,
    paddingBottom: 10,
  },
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  texts: { flex: 1, gap: 4 },
  name: { ...fonts.title },
  count: { flexDirection: 'row', alignItems: 'baseline', gap: 4 },
  days: { ...fonts.h3, fontWeight: '700' },
  small: { ...fonts.body, color: colors.quietText },
}))
