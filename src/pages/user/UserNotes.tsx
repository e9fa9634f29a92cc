import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { type AskPage, idOf } from '@/kit/lists/pages'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { usePagedList } from '@/kit/lists/usePagedList'
import type { ServerFeed } from '@/types/server'
import { FeedItem } from '@/views/notes/FeedItem'
import { useRemainingNotes } from '@/views/notes/useRemainingNotes'

interface Props<C> {
  ask: AskPage<ServerFeed, C>
  emptyText: string
}

/** The notes of one user, who needs no mention on each. */
export function UserNotes<C>({ ask, emptyText }: Props<C>) {
  const { bottom } = useSafeAreaInsets()
  const { list } = usePagedList(idOf, ask)
  const notes = useRemainingNotes(list.data)
  return (
    <RefreshListView
      {...list}
      data={notes}
      renderItem={({ item }) => <FeedItem item={item} showHeader={false} />}
      ListEmptyText={emptyText}
      contentContainerStyle={{ paddingTop: 10, paddingBottom: bottom }}
      testID="user-notes"
    />
  )
}
