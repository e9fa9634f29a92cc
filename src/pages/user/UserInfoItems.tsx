import { useAtomValue } from 'jotai'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { asWhole, idOf } from '@/kit/lists/pages'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { usePagedList } from '@/kit/lists/usePagedList'
import { userInfoAtom } from '@/state/user-info'
import { ItemDetail } from '@/utils/overlays'
import { useDatabase } from '@/views/database-context'
import { openWork } from '@/views/notes/open-work'
import { RecordViewItem } from '@/views/records/RecordViewItem'
import { getUserItems, type SharedUserItem } from './server-items'
import type { UserTab } from './useProfile'

/** The first works of a user. On their own profile each opens its record, else a preview. */
export function UserInfoItems({ id, onLoad }: UserTab) {
  const t = useText()
  const database = useDatabase()
  const { bottom } = useSafeAreaInsets()
  const { uid } = useAtomValue(userInfoAtom)
  const { list } = usePagedList(
    idOf,
    asWhole(() => {
      onLoad()
      return getUserItems(id)
    }),
  )
  const open = ({ id: itemRef, work: item }: SharedUserItem) =>
    id === uid ? openWork(database, { item, itemRef }) : ItemDetail.show({ item, itemRef })
  return (
    <RefreshListView
      {...list}
      renderItem={({ item }) => (
        // Without labels, which lead to works of whoever is signed in.
        <RecordViewItem item={item} onItemClick={() => open(item)} />
      )}
      ListEmptyText={t('user_info_item_empty')}
      contentContainerStyle={{ paddingHorizontal: 16, paddingBottom: bottom }}
      testID="user-works"
    />
  )
}
