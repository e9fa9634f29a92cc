import { useText } from '@/i18n/i18n'
import { getUserFeeds } from '@/services/feeds'
import { UserNotes } from './UserNotes'

const PAGE = 10

export function UserInfoFeeds({ id }: { id: string }) {
  const t = useText()
  return (
    <UserNotes
      ask={async (_, cursor) => {
        const { list, ...page } = await getUserFeeds(id, cursor, PAGE)
        return { ...page, rows: list }
      }}
      emptyText={t('user_info_item_empty')}
    />
  )
}
