/*
 * Fits a stored note, and its item if it has one, into a card that opens the note when pressed.
 */
import { navigation } from '@/utils/navigation'
import { MovieItemInfo } from '@/views/notes/MovieItemInfo'
import { NoteCard, NoteTime } from '@/views/notes/NoteCard'
import { notePhotos } from '@/views/notes/note-photos'
import type { OwnNote } from './note-query'

/** One of the user's own notes in a list. */
export function LocalFeedItem({ feed, item }: OwnNote) {
  // A feed time of 0 ms, the start of 1970, counts as not set, and the time of creation is shown
  // instead.
  const time = feed.feedTime.getTime() === 0 ? feed.createdAt : feed.feedTime
  return (
    <NoteCard
      photos={notePhotos(feed.contentJSON)}
      text={feed.content}
      labels={feed.labelInfo}
      foot={<NoteTime time={time} feedType={feed.feedType} />}
      onPress={() => navigation.navigate('Feed', { feed: feed.toPureData(), item })}
      testID={`note-${feed.id}`}
    >
      {item && <MovieItemInfo info={item} itemId={item.id} feedId={feed.id} />}
    </NoteCard>
  )
}
