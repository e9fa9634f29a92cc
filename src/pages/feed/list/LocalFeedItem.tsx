import { MovieItemInfo } from '@/components/notes/MovieItemInfo'
import { NoteCard, NoteTime } from '@/components/notes/NoteCard'
import { notePhotos } from '@/components/notes/note-photos'
import { hasRoute, navigation } from '@/utils/navigation'
import type { OwnNote } from './note-query'

/** One of the user's own notes in a list. */
export function LocalFeedItem({ feed, item }: OwnNote) {
  const time = feed.feedTime.getTime() === 0 ? feed.createdAt : feed.feedTime
  const open = () => navigation.navigate('Feed', { feed: { ...feed.toPureData() }, item })
  return (
    <NoteCard
      photos={notePhotos(feed.contentJSON)}
      text={feed.content}
      labels={feed.labelInfo}
      foot={<NoteTime time={time} feedType={feed.feedType} />}
      onPress={hasRoute('Feed') ? open : undefined}
      testID={`note-${feed.id}`}
    >
      {item && <MovieItemInfo info={item} itemId={item.id} feedId={feed.id} />}
    </NoteCard>
  )
}
