/*
 * Draws the notes of a topic in two ways. One list gets its notes finished from the parent; the
 * other asks for them by page number and passes what has arrived through `useRemainingNotes`
 * before it is drawn.
 */
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { idOf } from '@/kit/lists/pages'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { usePagedList } from '@/kit/lists/usePagedList'
import { getAllLabelFeeds } from '@/services/feeds'
import type { LabelRef } from '@/types/record'
import { goBack } from '@/utils/navigation'
import { FeedItem } from '@/views/notes/FeedItem'
import { notesByNumber } from '@/views/notes/notes-by-number'
import { useRemainingNotes } from '@/views/notes/useRemainingNotes'
import { LocalFeedItem } from './LocalFeedItem'
import type { OwnNote } from './note-query'

/**
 * This is a hook, as it reads the insets, so it must be called at the top of a component. The
 * bottom inset keeps the last note clear of the screen's edge.
 */
const useSpace = () => ({ paddingTop: 10, paddingBottom: useSafeAreaInsets().bottom })

/** The user's own notes come all at once and follow the record by themselves. */
export function OwnNotes({ notes }: { notes: OwnNote[] }) {
  // The state below is fixed at 'Idle', because this list has nothing to load.
  const space = useSpace()
  return (
    <RefreshListView
      data={notes}
      keyExtractor={({ feed }) => feed.id}
      renderItem={({ item }) => <LocalFeedItem {...item} />}
      state="Idle"
      contentContainerStyle={space}
      testID="topic-own"
    />
  )
}

/** Other people's notes can be many, and come page by page. */
export function EveryonesNotes({ topic }: { topic: LabelRef }) {
  const space = useSpace()
  const ask = notesByNumber((page, size) => getAllLabelFeeds(topic, page, size))
  const { list } = usePagedList(idOf, ask)
  const notes = useRemainingNotes(list.data)
  // `data` must come after the spread, which brings the unreduced `data` of the paged list with
  // it.
  return (
    <RefreshListView
      {...list}
      data={notes}
      renderItem={({ item }) => <FeedItem item={item} showHeader={false} onDelete={goBack} />}
      contentContainerStyle={space}
      testID="topic-everyone"
    />
  )
}
