/*
 * Ties the typed text, the filter and the picks together for choosing among the user's works. The
 * text is local state, the filter lives in the route's parameters so that another screen can set
 * it, and the picks lie in an atom that the strip and the list both draw from. Text and filter go
 * to `useOwnWorks`, whose rows fill the list. Cancel just goes back, while confirm hands the picks
 * and the untouched `ranking` to `originRoute`.
 */
import { useNavigation } from '@react-navigation/native'
import { FlashList, type FlashListRef } from '@shopify/flash-list'
import { useAtom } from 'jotai'
import { useEffect, useMemo, useRef, useState } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { ClearButton } from '@/kit/ClearButton'
import { IconButton } from '@/kit/IconButton'
import { Loading } from '@/kit/Loading'
import { EmptyView } from '@/kit/lists/EmptyView'
import { Press } from '@/kit/Press'
import { Screen } from '@/kit/Screen'
import { SearchBar, type SearchBarRef } from '@/kit/SearchBar'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { useParams } from '@/kit/useParams'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import { goBack, handBack } from '@/utils/navigation'
import { ChannelIcons } from '@/views/records/ChannelIcons'
import { LabelStrip } from '@/views/records/LabelStrip'
import { resolveChannelList } from '@/views/records/record-channels'
import { labelsOf } from '@/views/records/record-item'
import { useUserChannels } from '@/views/records/useUserChannels'
import { LocalItemRow } from './LocalItemRow'
import { PickedStrip } from './PickedStrip'
import { pickedItemsAtom, togglePick } from './picked-items'
import { useOwnWorks } from './useOwnWorks'

/** Lets the user pick works of their own and hands them back to the screen that asked. */
export function SearchLocalScreen() {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const navigation = useNavigation()
  const { bottom } = useSafeAreaInsets()
  const { originRoute, ranking, filter: chosen } = useParams('SearchLocal')
  const field = useRef<SearchBarRef>(null)
  const list = useRef<FlashListRef<UserItem>>(null)
  const [text, setText] = useState('')
  // The atom outlives this screen, unlike the state around it.
  const [picks, setPicks] = useAtom(pickedItemsAtom)
  const channels = useUserChannels()

  // The effect does nothing but return its cleanup, so the picks are emptied when the screen goes.
  // Without it the next visit would start with the old ones.
  useEffect(() => () => setPicks([]), [setPicks])

  // The filter's own words tell whether it asks for anything.
  const filter = chosen && chosen.desc !== t('all') ? chosen : null
  // While `settled` is false the rows are only the earlier ones narrowed by the text, so an empty
  // list then shows the loading view and not the empty one.
  const { rows, settled, hasMore, loadMore } = useOwnWorks(text, filter)
  // Works in the caller's list already, which get a disabled row. Without a `ranking` the Set is
  // built from undefined and is empty.
  const taken = useMemo(() => new Set(ranking?.items?.map(({ id }) => id)), [ranking])
  // Holds ids only, so all rounds of one work are ticked together. A change of the picks makes a
  // new Set, which as `extraData` tells the list to draw its rows again.
  const picked = useMemo(() => new Set(picks.map(({ id }) => id)), [picks])

  // biome-ignore lint/correctness/useExhaustiveDependencies: other rows are read from the top
  useEffect(() => {
    // The list does not keep its visible position by itself here, and a jump without animation
    // avoids running through rows that are about to be replaced.
    list.current?.scrollToOffset({ offset: 0, animated: false })
  }, [text, filter])

  // Builds the handler for both ways out: the search field gives up the focus first, then `hand`
  // leaves the screen.
  const leave = (hand: () => void) => () => {
    field.current?.blur()
    hand()
  }
  // Passes on `chosen` and not `filter`, so a choice that asks for nothing still reaches the
  // filter screen as it was made.
  const chooseFilter = () =>
    navigation.navigate('RecordFilterScreen', { filterType: 'all', filter: chosen })

  const renderLabels = (item: UserItem) =>
    item.labelInfo.length > 0 && (
      <LabelStrip labels={labelsOf(item)} ground={colors.pageBackground} style={styles.labels} />
    )
  const renderChannel = (item: UserItem) => {
    // The icons depend on the user's own channels as well as on the work; if none is left, false
    // is drawn as nothing.
    const own = resolveChannelList(item, channels)
    return own.length > 0 && <ChannelIcons channels={own} />
  }

  // List keys join `id` and `shua`, since a work read several times has one row per round and the
  // id alone would occur twice. Confirm copies the picks because the atom's array is readonly. A
  // tap on a row toggles from the atom's current value, so it does not depend on the picks of an
  // earlier render.
  return (
    <Screen
      title={t('func_search')}
      leftComponent={
        <Button
          kind="plain"
          title={t('cancel')}
          onPress={leave(goBack)}
          style={styles.answer}
          testID="local-cancel"
        />
      }
      centerComponent={
        <SearchBar
          ref={field}
          onChangeText={setText}
          rightComponent={
            <IconButton
              name={filter ? 'filter' : 'filter-outline'}
              size={18}
              color={filter ? colors.text : colors.quietText}
              style={styles.filterButton}
              onPress={chooseFilter}
              accessibilityLabel={t('filter')}
              testID="local-filter"
            />
          }
          testID="local-search"
        />
      }
      rightComponent={
        <Button
          kind="plain"
          title={t('confirm')}
          onPress={leave(() => handBack(originRoute, { ranking, callbackData: [...picks] }))}
          style={styles.answer}
          testID="local-confirm"
        />
      }
      testID="search-local"
    >
      {filter && (
        <View style={styles.filter} testID="local-filter-bar">
          <Press style={styles.filterText} onPress={chooseFilter}>
            <Text style={styles.quiet} numberOfLines={1}>
              {t('filter')} :{filter.desc}
            </Text>
          </Press>
          <ClearButton
            onPress={() => navigation.setParams({ filter: undefined })}
            testID="local-filter-clear"
          />
        </View>
      )}
      <PickedStrip
        picks={picks}
        onRemove={(item) => setPicks(togglePick(picks, item))}
        onClear={() => setPicks([])}
      />
      <FlashList
        ref={list}
        data={rows}
        extraData={picked}
        keyExtractor={({ id, shua }) => `${id}-${shua}`}
        renderItem={({ item }) => (
          <LocalItemRow
            item={item}
            isSelected={picked.has(item.id)}
            disabled={taken.has(item.id)}
            onPress={() => setPicks((now) => togglePick(now, item))}
            renderChannel={renderChannel}
            renderLabels={renderLabels}
          />
        )}
        maintainVisibleContentPosition={{ disabled: true }}
        onEndReached={loadMore}
        onEndReachedThreshold={0.1}
        keyboardDismissMode="on-drag"
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={rows.length === 0 ? styles.nothing : { paddingBottom: bottom }}
        ListEmptyComponent={settled ? <EmptyView /> : <Loading />}
        ListFooterComponent={hasMore ? <Spinner style={styles.more} /> : null}
        testID="local-items"
      />
    </Screen>
  )
}

/**
 * `nothing` lets the content of an empty list grow to the full height, which gives the empty or
 * loading view the whole space.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  answer: { paddingHorizontal: 12 },
  filterButton: { marginRight: -12, width: 40 },
  filter: { flexDirection: 'row', justifyContent: 'flex-end', paddingLeft: 16, paddingRight: 4 },
  filterText: { minHeight: 44, flexShrink: 1, justifyContent: 'center' },
  quiet: { ...fonts.subtitle, color: colors.quietText },
  labels: { flexShrink: 0, maxWidth: '50%' },
  nothing: { flexGrow: 1 },
  more: { height: 50 },
}))
