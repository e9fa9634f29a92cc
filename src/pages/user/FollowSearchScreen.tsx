import { useState } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { EmptyView } from '@/kit/lists/EmptyView'
import { byNumber } from '@/kit/lists/pages'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { usePagedList } from '@/kit/lists/usePagedList'
import { Screen } from '@/kit/Screen'
import { SearchBar } from '@/kit/SearchBar'
import { searchUsers } from '@/services/search-users'
import { createStyles } from '@/theme/styles'
import type { UserBrief } from '@/types/server'
import { UserRow } from './UserRow'

const PAGE = 15
const NOTHING = '空空如也～'
const idOf = ({ objectId }: UserBrief): string => objectId

/** Finds other users by their names. */
export function FollowSearchScreen() {
  const styles = useStyles()
  const [search, setSearch] = useState({ number: 0, words: '' })
  const submit = (text: string) => setSearch({ number: search.number + 1, words: text.trim() })
  return (
    <Screen title="搜索用户" testID="user-search">
      <SearchBar
        placeholder="请输入NomraID"
        onSubmitEditing={submit}
        containerStyle={styles.field}
        testID="user-search-field"
      />
      {search.words ? (
        <Found key={search.number} words={search.words} />
      ) : (
        <EmptyView text={NOTHING} />
      )}
    </Screen>
  )
}

function Found({ words }: { words: string }) {
  const { bottom } = useSafeAreaInsets()
  const { list } = usePagedList(
    idOf,
    byNumber(PAGE, idOf, async (page, size) => {
      const users = await searchUsers(words, page, size)
      return { list: users ?? [], hasMore: users?.length === size, failed: !users }
    }),
  )
  return (
    <RefreshListView
      {...list}
      renderItem={({ item, index }) => (
        <UserRow
          id={item.objectId}
          avatar={item.avatar}
          nickname={item.nickname}
          line={index < list.data.length - 1}
        />
      )}
      ListEmptyText={NOTHING}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={{ paddingBottom: bottom }}
    />
  )
}

const useStyles = createStyles(() => ({
  field: { marginHorizontal: 16, marginBottom: 8 },
}))
