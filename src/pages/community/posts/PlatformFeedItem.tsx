/*
 * Turns one post into a card by its content type, which decides both the shape of the post's data
 * and the view that shows it. The footer and the test id are prepared once and handed to whichever
 * card is chosen. Types 2 and 3 are wrapped in a plain card right here, while 1 and 4 go through
 * small components that also fill in the card's text.
 */
import { memo, type ReactNode } from 'react'
import { COMMON } from '@/constants/common'
import type { PlatformPost } from '@/types/platform'
import type { NotedWork, ServerFeed } from '@/types/server'
import { openFeed } from '@/views/notes/FeedItem'
import { MovieItemInfo } from '@/views/notes/MovieItemInfo'
import { NoteCard } from '@/views/notes/NoteCard'
import { RankListItem } from '@/views/RankListItem'
import { HotListItem } from './HotListItem'
import { PlatformFooter, type PlatformFooterProps } from './PlatformFooter'

interface PlatformFeedItemProps {
  item: PlatformPost
  onPressPlatform?: PlatformFooterProps['onPress']
}

/** What a platform account has published, on a card like those of notes. */
export const PlatformFeedItem = memo(function PlatformFeedItem({
  item: post,
  onPressPlatform,
}: PlatformFeedItemProps) {
  // Spread into each of the cards below, so a new kind of post gets the footer and test id by
  // doing likewise.
  const card = {
    foot: <PlatformFooter item={post} onPress={onPressPlatform} />,
    testID: `post-${post.id}`,
  }
  // The cases narrow the union: `feed_data` exists on type 1, and `payload` has another shape for
  // each of the others.
  switch (post.content_type) {
    case 1:
      return <FeedCardItem {...card} item={post.feed_data} />
    case 2:
      return (
        <NoteCard {...card}>
          <HotListItem payload={post.payload} />
        </NoteCard>
      )
    case 3:
      return (
        <NoteCard {...card}>
          <RankListItem item={post.payload} />
        </NoteCard>
      )
    case 4:
      return <MovieCardItem {...card} payload={post.payload} />
  }
})

interface CardProps {
  foot: ReactNode
  testID: string
}

/** A user's note. Without the author's record of the work there is nothing to show of it. */
function FeedCardItem({ item: note, ...card }: CardProps & { item: ServerFeed }) {
  if (!note.item) return <NoteCard {...card} />
  // `thumb` stands after the spread, so -1 replaces whatever the note itself holds there.
  return (
    <NoteCard {...card} text={note.content} onPress={() => openFeed(note)}>
      <MovieItemInfo info={{ ...note, thumb: -1 }} itemId={note.item} feedId={note.id} />
    </NoteCard>
  )
}

function MovieCardItem({ payload: work, ...card }: CardProps & { payload: NotedWork }) {
  // A work without a type is shown as `COMMON.MOVIE`; one that has a type keeps it.
  return (
    <NoteCard {...card} text={work.desc}>
      <MovieItemInfo info={{ ...work, type: work.type ?? COMMON.MOVIE }} />
    </NoteCard>
  )
}
