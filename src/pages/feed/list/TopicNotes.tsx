import { useState } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import type { RefreshState } from '@/kit/lists/refresh'
import { getAllLabelFeeds } from '@/services/feeds'
import type { LabelRef } from '@/types/record'
import type { ServerFeed } from '@/types/server'
import { goBack } from '@/utils/navigation'
import { FeedItem } from '@/views/notes/FeedItem'
import { useRemainingNotes } from '@/views/notes/useRemainingNotes'
import { LocalFeedItem } from './LocalFeedItem'
import type { OwnNote } from './note-query'

const useSpace = () => ({ paddingTop: 10, paddingBottom: useSafeAreaInsets().bottom })

/** The user's own notes come all at once and follow the record by themselves. */
export function OwnNotes({ notes }: { notes: OwnNote[] }) {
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

interface Loaded {
  feeds: ServerFeed[]
  pages: number
  state: RefreshState
}

export function EveryonesNotes({ topic }: { topic: LabelRef }) {
  const space = useSpace()
  const [loaded, setLoaded] = useState<Loaded>({ feeds: [], pages: 0, state: 'Refreshing' })

  const feeds = useRemainingNotes(loaded.feeds)

  const load = async (page: number) => {
    const { feeds, size } = await getAllLabelFeeds(topic, page)
    const state = feeds.length === size ? 'CanLoadMore' : 'NoMoreData'
    setLoaded((before) => ({
      feeds: page === 1 ? feeds : [...before.feeds, ...feeds],
      pages: page,
      state,
    }))
  }

  return (
    <RefreshListView
      data={feeds}
      // A note that came in since moves the others to later pages.
      keyExtractor={({ id }, index) => `${id}-${index}`}
      renderItem={({ item }) => <FeedItem item={item} showHeader={false} onDelete={goBack} />}
      state={loaded.state}
      onHeaderRefresh={() => load(1)}
      onFooterRefresh={() => load(loaded.pages + 1)}
      contentContainerStyle={space}
      testID="topic-everyone"
    />
  )
}
