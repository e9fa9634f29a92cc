import { useEffect, useEffectEvent } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { byNumber } from '@/kit/lists/pages'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { usePagedList } from '@/kit/lists/usePagedList'
import { Screen } from '@/kit/Screen'
import { useParams } from '@/kit/useParams'
import { getAllMessageAsync, setMessageRead } from '@/services/messages'
import type { ServerMessage } from '@/types/community'
import { MessageItem } from './MessageItem'

const PAGE = 10
const idOf = ({ objectId }: ServerMessage): string => objectId

const askMessages = byNumber(PAGE, idOf, async (page, size) => {
  const { items: list, failed } = await getAllMessageAsync(page, size)
  return { list, hasMore: list.length === size, failed }
})

/** What others have done that concerns the user. Whoever opens it has read it. */
export function MessageScreen() {
  const { bottom } = useSafeAreaInsets()
  const { unreadCount = 0 } = useParams('Message') ?? {}
  const { list } = usePagedList(idOf, askMessages)

  const markRead = useEffectEvent(() => {
    if (unreadCount) void setMessageRead()
  })
  useEffect(() => markRead(), [])

  return (
    <Screen title="通知" ground="cards" testID="messages">
      <RefreshListView
        {...list}
        renderItem={({ item }) => <MessageItem item={item} />}
        contentContainerStyle={{ paddingTop: 10, paddingBottom: bottom }}
      />
    </Screen>
  )
}
