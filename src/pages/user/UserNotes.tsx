import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import type { ServerFeed } from '@/types/server'
import { FeedItem } from '@/views/notes/FeedItem'
import { useRemainingNotes } from '@/views/notes/useRemainingNotes'
import type { AskPage } from './pages'
import { usePagedList } from './usePagedList'

export const noteId = ({ id }: ServerFeed): string => id

interface Props {
  ask: AskPage<ServerFeed>
  emptyText: string
}

/** The notes of one user, who needs no mention on each. */
export function UserNotes({ ask, emptyText }: Props) {
  const { bottom } = useSafeAreaInsets()
  const { list } = usePagedList(noteId, ask)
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
