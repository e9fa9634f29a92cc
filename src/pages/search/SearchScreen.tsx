/*
 * Joins the search field, the results, the start view and the recommendations into one page. Typed
 * text waits in a ref until a submit hands it to useSearch, whose rows fill the list. While there
 * are no rows and nothing loads, the list's header shows the start view. An open list of
 * recommendations takes the place of the results; picking one puts its title into the field and
 * searches for it. The mode is shared by all of these, so changing it closes the recommendations
 * and clears the results.
 */
import { useNavigation } from '@react-navigation/native'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { COMMON } from '@/constants/common'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { RefreshListView } from '@/kit/lists/RefreshListView'
import { Screen } from '@/kit/Screen'
import type { SearchBarRef } from '@/kit/SearchBar'
import { UserAvatar } from '@/kit/UserAvatar'
import { useParams } from '@/kit/useParams'
import { SearchContext } from '@/state/hand-over'
import { createStyles } from '@/theme/styles'
import type { SearchHit } from '@/types/search'
import { goBack } from '@/utils/navigation'
import { ItemDetail } from '@/utils/overlays'
import { ChosenRecommendation } from './ChosenRecommendation'
import { DiscoverSections } from './DiscoverSections'
import { RecommendList } from './RecommendList'
import { SearchActions } from './SearchActions'
import { SearchField } from './SearchField'
import { SearchHitRow } from './SearchHitRow'
import { SearchNotice } from './SearchNotice'
import { SearchWaiting } from './SearchWaiting'
import { type SearchMode, USERS } from './search-mode'
import { isUser, rowKey, type SearchRow } from './search-rows'
import { useDiscover } from './useDiscover'
import { useRecommendations } from './useRecommendations'
import { useScannedTicket } from './useScannedTicket'
import { useSearch } from './useSearch'
import { useSpokenCount } from './useSpokenCount'

/** What stands under the rows: which sources are waited for, or what they did not bring. */
type Entry = SearchRow | 'waiting' | 'notice'

/**
 * The two string entries are pushed at most once each and can be their own keys. Rows add their
 * index, so two rows with an equal rowKey still differ.
 */
const keyOf = (entry: Entry, index: number): string =>
  typeof entry === 'string' ? entry : `${rowKey(entry)}-${index}`

/** Catalogue hits get their catalogue's id under the name by which records keep it. */
const preview = (hit: SearchHit) => ItemDetail.show({ item: { ...hit, did: String(hit.id) } })

/** Finds works in the record and in the catalogues, and other users. */
export function SearchScreen() {
  const styles = useStyles()
  const t = useText()
  const navigation = useNavigation()
  const { bottom } = useSafeAreaInsets()
  const initialQuery = useParams('Search')?.initialQuery ?? ''
  const scanned = useScannedTicket()
  // Worked out once, when the page opens. A query from the route or a scanned ticket starts with
  // COMMON.MOVIE; otherwise the page starts with the mode held in SearchContext.
  const [mode, setMode] = useState<SearchMode>(() =>
    initialQuery || scanned ? COMMON.MOVIE : SearchContext.current,
  )
  // The field takes its text from props only to begin with, so later changes from outside go
  // through this ref.
  const field = useRef<SearchBarRef>(null)
  /** Typing must not draw the list anew. */
  const typed = useRef(initialQuery)
  const { rows, listState, loading, waiting, missing, ...searching } = useSearch()
  const { search, clear, keepPlaces, loadMore } = searching
  useSpokenCount(rows.length)
  const sections = useDiscover(mode)
  const recommended = useRecommendations()

  // Runs once after the first render and reads the query and mode of that moment. Without a query
  // nothing is searched and the start view stays.
  const begin = useEffectEvent(() => {
    if (initialQuery) void search(initialQuery, mode)
  })
  useEffect(() => begin(), [])

  // Reads the ref when called, so a retry or a pull to refresh searches what stands in it by then,
  // which may differ from the last search.
  const searchTyped = () => search(typed.current, mode)
  // The choice is dropped first; otherwise its card would stay above the results of another query.
  const submit = () => {
    recommended.choose(null)
    void searchTyped()
  }
  // Rows found in the old mode must not stay under the new one. The typed text is left as it is,
  // so the next submit searches for it in the new mode.
  const changeMode = (next: SearchMode) => {
    setMode(next)
    recommended.close()
    clear()
  }
  // Emptying the field acts at once and brings back the start view; any other change waits for a
  // submit.
  const changeText = (text: string) => {
    typed.current = text
    if (text === '') clear()
  }

  // When the page was opened with a scanned ticket, an own work leads to the ticket's form for
  // that work instead of the work's page.
  const openOwn = (id: string) =>
    scanned
      ? navigation.navigate('TicketEdit', { itemId: id })
      : navigation.navigate('UserItem', { item: id })

  // A copy, so that the pushes below do not reach into the rows held by useSearch.
  const entries: Entry[] = [...rows]
  // Needs at least one row: while the list is empty, ListEmptyComponent does the waiting instead.
  if (rows.length > 0 && loading) entries.push('waiting')
  if (missing === 'outside') entries.push('notice')
  // True before a first search as well as after one without rows. The header adds a notice only if
  // missing is set too.
  const idle = rows.length === 0 && !loading
  // The strings are tested first and users next, so what is left for the last lines is a
  // SearchHit.
  const renderRow = ({ item: row }: { item: Entry }) => {
    if (row === 'notice') return <SearchNotice missing="outside" onRetry={searchTyped} />
    if (row === 'waiting') return <SearchWaiting sources={waiting} />
    if (isUser(row)) {
      const { objectId, avatar, nickname } = row
      return <UserAvatar id={objectId} avatar={avatar} nickname={nickname} style={styles.user} />
    }
    const open = row.origin === 'local' ? () => openOwn(String(row.id)) : () => preview(row)
    return <SearchHitRow hit={row} onPress={open} onTouch={keepPlaces} />
  }

  return (
    <Screen
      title={t('func_search')}
      onBack={() => {
        // Takes the focus from the field before leaving, so the keyboard does not stay up over the
        // page behind.
        field.current?.blur()
        goBack()
      }}
      centerComponent={
        <SearchField
          ref={field}
          mode={mode}
          onMode={changeMode}
          text={initialQuery}
          onChangeText={changeText}
          onSubmit={submit}
        />
      }
      rightComponent={
        <>
          <IconButton
            name="tune"
            onPress={() => navigation.navigate('SearchSetting')}
            accessibilityLabel={t('search_setting')}
            testID="search-setting"
          />
          <IconButton
            name="line-scan"
            onPress={() => navigation.navigate('Scanner', { from: 'Main' })}
            accessibilityLabel={t('search_scan')}
            testID="search-scan"
          />
        </>
      }
      testID="search"
    >
      {recommended.open ? (
        <RecommendList
          items={recommended.state?.items ?? []}
          total={recommended.state?.total ?? 0}
          loading={recommended.loading}
          type={recommended.open}
          onRefresh={recommended.refresh}
          onItemPress={(item) => {
            // With a choice made, its card can stand above the results. The title goes to search
            // directly and not through typed, so the search does not wait for the field to report
            // its new text.
            recommended.choose(item)
            field.current?.setText(item.title)
            void search(item.title, mode)
          }}
          onBack={recommended.close}
        />
      ) : (
        <RefreshListView
          data={entries}
          renderItem={renderRow}
          keyExtractor={keyOf}
          state={listState}
          onHeaderRefresh={searchTyped}
          onFooterRefresh={loadMore}
          onScroll={({ nativeEvent }) => {
            // Offsets of 0 or below, as when the list is pulled down at its top, do not count as
            // scrolling.
            if (nativeEvent.contentOffset.y > 0) keepPlaces()
          }}
          keyboardDismissMode="on-drag"
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={{ paddingBottom: bottom + 16 }}
          ListHeaderComponent={
            <View style={(idle || recommended.chosen) && styles.start}>
              {idle && missing && <SearchNotice missing={missing} onRetry={searchTyped} />}
              {idle && mode !== USERS && (
                <>
                  <SearchActions type={mode} onRecommend={() => recommended.show(mode)} />
                  <DiscoverSections sections={sections} onItemPress={preview} />
                </>
              )}
              {recommended.chosen && (
                <ChosenRecommendation
                  item={recommended.chosen}
                  onClose={() => {
                    // The choice and its results go before the recommendations open again. In the
                    // mode USERS there is no type to recommend for, so it ends with the cleared
                    // page.
                    recommended.choose(null)
                    clear()
                    if (mode !== USERS) recommended.show(mode)
                  }}
                />
              )}
            </View>
          }
          // The start view stands in the place of an empty list.
          ListEmptyComponent={loading ? <SearchWaiting sources={[]} /> : <View />}
          testID="search-results"
        />
      )}
    </Screen>
  )
}

/**
 * Put on the header only when it has something to show; above plain results its padding would be
 * an empty strip.
 */
const useStyles = createStyles(() => ({
  start: { gap: 20, paddingVertical: 8 },
  user: { minHeight: 56, paddingHorizontal: 16 },
}))
