/*
 * Shows the user's own lists as searchable cards, and offers on a long press to change the cover,
 * copy the list to a shared one or delete it. Stored rows are sorted once into all, from which the
 * search or the page limit picks what is shown. The search text arrives with a pause after typing,
 * and the counts on the cards also decide whether a list may be deleted.
 */
import { useNavigation } from '@react-navigation/native'
import type { FlashListRef } from '@shopify/flash-list'
import { useAtomValue } from 'jotai'
import { useMemo, useRef, useState } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { ofKind } from '@/db/of-kind'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { Image } from '@/kit/Image'
import { Loading } from '@/kit/Loading'
import { EmptyView } from '@/kit/lists/EmptyView'
import { RowList } from '@/kit/lists/RowList'
import { Press } from '@/kit/Press'
import { SearchBar } from '@/kit/SearchBar'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { useAlone } from '@/kit/useAlone'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import type { UserLabel } from '@/types/record'
import { getRankThumbImage } from '@/utils/images'
import { inOrder } from '@/utils/label-kinds'
import { ActionSheet } from '@/utils/overlays'
import { showMsg, whileLoading } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { newListFailure } from '@/views/shared-lists/new-list-failure'
import { useRows } from '@/views/useRows'
import { askForName } from '../ask-for-name'
import { changeCover, coverAddress, setCover } from '../cover'
import { deleteLabel } from '../edit-labels'
import { addList } from '../label-changes'
import { useSearchText } from '../useSearchText'
import { copyToShared } from './copy-to-shared'
import { ListCover } from './ListCover'
import { useListCounts } from './useListCounts'

/**
 * Both the first number of cards and the step by which it grows.
 */
const PAGE = 10

/** The user's own lists. */
export function ListsTab() {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const navigation = useNavigation()
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const { alone } = useAlone()
  const cards = useRef<FlashListRef<UserLabel>>(null)
  // Takes the ref of the cards because a new search text scrolls them back to the top.
  const [search, searchSoon] = useSearchText(cards)
  const [limit, setLimit] = useState(PAGE)
  const stored = useRows(
    'user_labels',
    (query) => ofKind(query, 'list').orderBy('created_at', 'desc'),
    '',
    ['items', 'content', 'options'],
  )

  const all = useMemo(
    () =>
      inOrder(
        (stored ?? []).map((row) => row.toPureData()),
        'priority',
      ),
    [stored],
  )
  const countOf = useListCounts()
  const searching = search.trim() !== ''
  // A search goes through all lists and not only the pages opened so far; without one, the limit
  // applies.
  const shown = searching
    ? all.filter(({ content }) => content.includes(search))
    : all.slice(0, limit)
  // With 25 lists, 10 and then 20 are shown with more to come; the next step raises the limit to
  // 30, shows all 25 and ends the spinner.
  const hasMore = !searching && all.length > shown.length

  const remove = async (list: UserLabel) => {
    // Only a list without works is deleted. Until the works are counted, countOf gives the number
    // of entries, so a list with entries is refused then too.
    if (countOf(list) > 0) showMsg(t('rank_delete_msg'))
    else if ((await deleteLabel(database, list.id)) === null) showMsg(t('delete_failed'))
  }
  const migrateToShared = async (list: UserLabel) => {
    const { data, error } = await copyToShared(database, uid, list)
    // A result without an id counts as a failure, and its error picks the message.
    if (!data?.id) return showMsg(newListFailure(t, error, t('rank_migrate_fail')))
    // Copying waits for the network, and the user may have left this screen meanwhile; the new
    // list opens only if they have not.
    if (navigation.isFocused()) navigation.navigate('SharedListDetail', { listId: data.id })
  }
  const showChoices = (list: UserLabel) => {
    // Label and action stand together because the sheet gives back only an index. Removing the
    // cover is offered only if there is one, so delete is at index 3 with a cover and at 2
    // without.
    const choices = [
      { label: t('rank_setting_change_cover'), run: () => changeCover(database, uid, list) },
      ...(list.options.img
        ? [{ label: t('rank_setting_remove_cover'), run: () => setCover(database, list, '') }]
        : []),
      {
        label: t('rank_migrate_to_shared'),
        run: () => {
          // It would lie above the new list.
          ActionSheet.hide()
          return alone(() => whileLoading(() => migrateToShared(list)))
        },
      },
      { label: t('delete'), run: () => remove(list) },
    ]
    ActionSheet.show({
      title: list.content,
      options: choices.map(({ label }) => label),
      // An index that has no choice does nothing.
      onPress: (choice) => choices[choice]?.run(),
      afterClose: true,
    })
  }

  // A cover that the user has set goes before the covers of the works, which ListCover reads only
  // when it is shown.
  const renderList = (list: UserLabel) => (
    <Press
      style={styles.card}
      onPress={() => navigation.navigate('RankingList', { ranking: list })}
      onLongPress={() => showChoices(list)}
      testID="rank-card"
    >
      <Text style={styles.count} numberOfLines={1}>
        {`${t('rank_item_prefix')} ${countOf(list)} ${t('rank_item_unit')}`}
      </Text>
      <Text style={styles.name} numberOfLines={1}>
        {list.content}
      </Text>
      <View style={styles.cover}>
        {list.options.img ? (
          <Image
            source={{ uri: getRankThumbImage(coverAddress(list.options.img)) }}
            style={styles.picture}
          />
        ) : (
          <ListCover items={list.items} />
        )}
      </View>
    </Press>
  )

  // Rows not yet read are undefined, whereas a user without lists has an empty array and goes on
  // to the empty view.
  if (!stored) return <Loading />
  return (
    <View style={styles.page} testID="rank-tab">
      <SearchBar
        containerStyle={styles.search}
        onChangeText={searchSoon}
        testID="rank-tab-search"
      />
      <RowList
        ref={cards}
        data={shown}
        renderItem={({ item }) => renderList(item)}
        keyExtractor={({ id }) => id}
        onEndReached={() => {
          // The limit stays as it is during a search, so clearing the text brings back as many
          // cards as before.
          if (hasMore) setLimit(limit + PAGE)
        }}
        onEndReachedThreshold={0.1}
        contentContainerStyle={{ paddingBottom: bottom + 24 }}
        ListEmptyComponent={
          <EmptyView text={t('rank_empty')}>
            {!searching && (
              <Button
                icon="plus"
                title={t('label_rank_new')}
                onPress={() =>
                  askForName('rank_input_title', (name) => addList(database, all, name))
                }
                testID="rank-new"
              />
            )}
          </EmptyView>
        }
        ListFooterComponent={hasMore ? <Spinner style={styles.more} /> : null}
        testID="rank-list"
      />
    </View>
  )
}

/**
 * The card's height is fixed, and the cover takes what the count and the name leave of it. Hidden
 * overflow cuts the picture to the round corners.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  page: { flex: 1, backgroundColor: colors.pageBackground },
  search: { marginHorizontal: 16, marginVertical: 8 },
  card: {
    height: 196,
    marginBottom: 12,
    borderRadius: 16,
    overflow: 'hidden',
    backgroundColor: colors.entryInner,
  },
  count: { ...fonts.body, color: colors.quietText, paddingHorizontal: 14, paddingTop: 12 },
  name: { ...fonts.h4, fontWeight: '600', paddingHorizontal: 14, paddingTop: 2, paddingBottom: 10 },
  cover: { flex: 1 },
  picture: { flex: 1 },
  more: { paddingVertical: 16 },
}))
