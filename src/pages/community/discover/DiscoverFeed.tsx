/*
 * Lists the posts of followed accounts page by page and opens an account when its part of a post
 * is pressed. The map of follow changes serves as the version of the list, which ties the feed to
 * what the follow buttons do elsewhere.
 */
import type { FlashListRef } from '@shopify/flash-list'
import { useAtomValue } from 'jotai'
import { useRef } from 'react'
import { idOf } from '@/kit/lists/pages'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { useListTop } from '@/kit/lists/useListTop'
import { usePagedList } from '@/kit/lists/usePagedList'
import { getDiscoverFeed } from '@/services/platform'
import { platformFollowsAtom } from '@/state/community'
import type { PlatformPost } from '@/types/platform'
import { navigation } from '@/utils/navigation'
import { followsSent } from '../accounts/follows'
import { type CommunityPageProps, useListSpace } from '../CommunityPage'
import { PlatformFeedItem } from '../posts/PlatformFeedItem'

const openAccount = ({ id }: { id: string }) => navigation.navigate('PlatformAccount', { id })

/**
 * Waits for follow changes still under way before it asks. A request that fails there ends as
 * false instead of rejecting, so it does not keep the feed from loading.
 */
async function ask(from: string | null) {
  await followsSent()
  const { list, cursor, hasMore } = await getDiscoverFeed(from)
  return { list, next: hasMore ? cursor : null }
}

/** The posts of all accounts that the user follows. */
export function DiscoverFeed({ inSight, ref }: CommunityPageProps) {
  const space = useListSpace()
  const list = useRef<FlashListRef<PlatformPost>>(null)
  const top = useListTop(list, ref)
  // The whole map is used, not one entry: toggleFollow stores a new object for each change, also
  // when it takes one back, so the version differs by identity.
  const version = useAtomValue(platformFollowsAtom)
  const { list: posts } = usePagedList(idOf, ask, { inSight, version })
  return (
    <RefreshListView
      ref={list}
      {...posts}
      {...top}
      renderItem={({ item }) => <PlatformFeedItem item={item} onPressPlatform={openAccount} />}
      getItemType={(post) => post.content_type}
      contentContainerStyle={space}
      testID="discover-feed"
    />
  )
}
