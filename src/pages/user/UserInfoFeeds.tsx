import { useText } from '@/i18n/i18n'
import { getUserFeeds } from '@/services/feeds'
import { UserNotes } from './UserNotes'
import type { UserTab } from './useProfile'

const PAGE = 10

export function UserInfoFeeds({ id, onLoad }: UserTab) {
  const t = useText()
  return (
    <UserNotes
      ask={async (from: string | null) => {
        onLoad()
        const { list, nextCursor, hasMore, failed } = await getUserFeeds(id, from ?? '', PAGE)
        return failed ? null : { list, next: hasMore ? nextCursor : null }
      }}
      emptyText={t('user_info_item_empty')}
    />
  )
}
