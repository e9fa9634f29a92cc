/*
 * Shows one list in two forms, chosen by the route's `start`. With a start, the header has only
 * the title, and the span goes to `useNoteSearch`; without one, it has a search field and a button
 * to the export. In both forms the notes, the loading state and the paging come from that hook.
 */
import type { FlashListRef } from '@shopify/flash-list'
import { useRef } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { CommonHeader } from '@/kit/CommonHeader'
import { HeaderAction } from '@/kit/HeaderAction'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { Screen } from '@/kit/Screen'
import { SearchBar } from '@/kit/SearchBar'
import { useParams } from '@/kit/useParams'
import { navigation } from '@/utils/navigation'
import { LocalFeedItem } from './LocalFeedItem'
import type { OwnNote } from './note-query'
import { useNoteSearch } from './useNoteSearch'

/** The user's own notes: all of them with a search, or those of a span of time under its title. */
export function LocalFeedListScreen() {
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  // The route may come without parameters. A `start` of 0 means no span, so a span needs a start
  // other than 0.
  const { start = 0, end = 0, title } = useParams('LocalFeedList') ?? {}
  const { notes, state, refresh, loadMore, search } = useNoteSearch(
    start ? { start, end } : undefined,
  )
  const list = useRef<FlashListRef<OwnNote>>(null)

  // A search brings other rows, so the list jumps back to the top; otherwise the user could be
  // left in the middle of the new result.
  const searchFor = (text: string) => {
    search(text)
    list.current?.scrollToOffset({ offset: 0, animated: false })
  }

  // While the keyboard is up from a search, 'handled' lets the first tap on a note open it rather
  // than just close the keyboard.
  return (
    <Screen
      ground="cards"
      header={
        start ? (
          <CommonHeader title={title} placement="center" />
        ) : (
          <CommonHeader
            title={t('person_feed')}
            centerFill
            centerComponent={
              <SearchBar
                onSubmitEditing={searchFor}
                onChangeText={(text) => {
                  // Emptying the field brings all notes back at once, while other text waits until
                  // it is submitted.
                  if (text === '') searchFor('')
                }}
                testID="note-search"
              />
            }
            rightComponent={
              <HeaderAction
                title={t('export')}
                onPress={() => navigation.navigate('Deliver')}
                testID="notes-export"
              />
            }
          />
        )
      }
    >
      <RefreshListView
        ref={list}
        data={notes}
        keyExtractor={({ feed }) => feed.id}
        renderItem={({ item }) => <LocalFeedItem {...item} />}
        state={state}
        onHeaderRefresh={refresh}
        onFooterRefresh={loadMore}
        ListEmptyText={t('person_feed_empty')}
        contentContainerStyle={{ paddingTop: 10, paddingBottom: bottom }}
        keyboardShouldPersistTaps="handled"
        testID="note-list"
      />
    </Screen>
  )
}
