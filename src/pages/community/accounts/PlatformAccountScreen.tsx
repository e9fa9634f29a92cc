/*
 * Shows one platform account: a header made from its detail record, above a paged list of its
 * posts. The page loader of the list drives both requests, so each page that is asked for while
 * the detail is still missing asks for the detail again. A failed detail therefore costs only the
 * header, and the posts come regardless.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { idOf } from '@/kit/lists/pages'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { usePagedList } from '@/kit/lists/usePagedList'
import { useParams } from '@/kit/useParams'
import { getPlatformAccountDetail, getPlatformAccountFeeds } from '@/services/platform'
import { createStyles } from '@/theme/styles'
import type { PlatformAccountRecord } from '@/types/platform'
import { PlatformFeedItem } from '../posts/PlatformFeedItem'
import { AccountHeader } from './AccountHeader'

/** Who a platform account is, and what it has published. */
export function PlatformAccountScreen() {
  const { id } = useParams('PlatformAccount')
  // With the id as key, another id mounts a new page, so the header and posts of the former
  // account cannot linger in state.
  return <AccountPage key={id} id={id} />
}

function AccountPage({ id }: { id: string }) {
  const styles = useStyles()
  const { bottom } = useSafeAreaInsets()
  const [account, setAccount] = useState<PlatformAccountRecord | null>(null)

  // A rejected request becomes null and leaves the state alone, so the header keeps getting null
  // until a later page brings the record.
  const askForAccount = async () => {
    const detail = await getPlatformAccountDetail(id).catch(() => null)
    if (detail) setAccount(detail)
  }
  const { list: posts } = usePagedList(idOf, async (from: string | null) => {
    // It may have failed before.
    if (!account) void askForAccount()
    // The detail is not awaited above, so the posts never wait for it. A cursor is passed on only
    // while hasMore holds; null as next ends the paging even if the server still sent a cursor.
    const { list, cursor, hasMore } = await getPlatformAccountFeeds(id, from)
    return { list, next: hasMore ? cursor : null }
  })

  return (
    <View style={styles.page} testID="platform-account">
      <AccountHeader account={account} />
      <View style={styles.sheet}>
        <RefreshListView
          {...posts}
          renderItem={({ item }) => <PlatformFeedItem item={item} />}
          getItemType={(post) => post.content_type}
          pullable={false}
          contentContainerStyle={{ paddingTop: 14, paddingBottom: bottom + 14 }}
          testID="account-posts"
        />
      </View>
    </View>
  )
}

/**
 * The sheet is pulled up by 16, the same as its corner radius, so its rounded corners lie over the
 * lower edge of the header. Change both together.
 */
const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.background },
  sheet: {
    flex: 1,
    marginTop: -16,
    borderTopLeftRadius: 16,
    borderTopRightRadius: 16,
    overflow: 'hidden',
    backgroundColor: colors.background,
  },
}))
