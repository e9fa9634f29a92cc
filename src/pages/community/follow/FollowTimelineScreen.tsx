/*
 * Shows a paged timeline of notes with a strip of recent completions as its header. One loader
 * fetches both: the strip comes along with the first page, and later pages leave it as it is. The
 * version atom and the sight of the page are handed to the paging hook.
 */
import type { FlashListRef } from '@shopify/flash-list'
import { useAtomValue } from 'jotai'
import { useRef, useState } from 'react'
import { idOf } from '@/kit/lists/pages'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { useListTop } from '@/kit/lists/useListTop'
import { usePagedList } from '@/kit/lists/usePagedList'
import { getFollowCompletions, getFollowTimeline } from '@/services/feeds'
import { followVersionAtom } from '@/state/follow-version'
import type { FollowCompletion } from '@/types/community'
import type { ServerFeed } from '@/types/server'
import { FeedItem } from '@/views/notes/FeedItem'
import { useRemainingNotes } from '@/views/notes/useRemainingNotes'
import { type CommunityPageProps, useListSpace } from '../CommunityPage'
import { CompletionStories } from './CompletionStories'

/** What those whom the user follows have written and completed. */
export function FollowTimelineScreen({ inSight, ref }: CommunityPageProps) {
  const space = useListSpace()
  const list = useRef<FlashListRef<ServerFeed>>(null)
  const top = useListTop(list, ref)
  const [completions, setCompletions] = useState<readonly FollowCompletion[]>([])

  // A null position means the first page, which the server is asked for as 0. Both requests run
  // side by side, and if either rejects, the whole page does.
  const ask = async (from: number | null) => {
    const [page, completed] = await Promise.all([
      getFollowTimeline(from ?? 0),
      from === null ? getFollowCompletions() : null,
    ])
    // Null stands for a later page, where nothing was asked. An empty array is a real answer and
    // clears the strip.
    if (completed) setCompletions(completed)
    const { hasMore, nextSeqId } = page
    return { ...page, next: hasMore ? nextSeqId : null }
  }
  const version = useAtomValue(followVersionAtom)
  // The data prop below has to come after the spread of notes.list, because it replaces the loaded
  // notes with those that useRemainingNotes returns.
  const notes = usePagedList(idOf, ask, { inSight, version })
  return (
    <RefreshListView
      ref={list}
      {...notes.list}
      {...top}
      data={useRemainingNotes(notes.list.data)}
      renderItem={({ item }) => <FeedItem item={item} />}
      ListHeaderComponent={<CompletionStories data={completions} />}
      ListEmptyText="暂无关注的人～"
      contentContainerStyle={space}
      testID="follow-timeline"
    />
  )
}
