import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { idOf } from '@/kit/lists/pages'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { usePagedList } from '@/kit/lists/usePagedList'
import { getUserItems } from '@/search/server-items'
import { useDatabase } from '@/views/database-context'
import { openWork } from '@/views/notes/open-work'
import { RecordViewItem } from '@/views/records/RecordViewItem'

/** The first works of a user. On their own profile each opens its record, else a preview. */
export function UserInfoItems({ id }: { id: string }) {
  const t = useText()
  const database = useDatabase()
  const { bottom } = useSafeAreaInsets()
  const { list } = usePagedList(idOf, async () => ({
    list: await getUserItems(id),
    next: null,
  }))
  return (
    <RefreshListView
      {...list}
      renderItem={({ item }) => (
        <RecordViewItem
          item={item}
          // Labels lead to works of whoever is signed in.
          tagMode={0}
          onItemClick={() => openWork(database, id, { item: item.work, itemRef: item.id })}
        />
      )}
      ListEmptyText={t('user_info_item_empty')}
      contentContainerStyle={{ paddingHorizontal: 16, paddingBottom: bottom }}
      testID="user-works"
    />
  )
}
