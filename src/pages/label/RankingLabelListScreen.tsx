/*
 * Shows the works kept under one label and lets the user add to them, select among them and take
 * them off. The list comes from readWorks through useManaged, whose rows are what is shown and
 * whose stored is what a save compares them with. Works handed over in the route's callbackData go
 * to usePickedWorks, which gets the same managed list. Saving writes the difference between the
 * two lists in one call and then ends managing, while a long press on a work deletes its label
 * directly once the question is confirmed.
 */
import { type RouteProp, useNavigation, useRoute } from '@react-navigation/native'
import { FlashList, type FlashListRef } from '@shopify/flash-list'
import { useRef } from 'react'
import { View } from 'react-native'
import { Button } from '@/components/Button'
import { useDatabase } from '@/components/database-context'
import { ItemSummary } from '@/components/ItemSummary'
import { Loading } from '@/components/Loading'
import { EmptyView } from '@/components/lists/EmptyView'
import { useReadingOrder } from '@/components/lists/useReadingOrder'
import { Press } from '@/components/Press'
import { setUserItemLabelByLabel } from '@/db/labels'
import { useText } from '@/i18n/i18n'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import type { RootParams } from '@/types/routes'
import { showMsg } from '@/utils/toast'
import { askToTakeOff } from './ask-to-take-off'
import { ManageHeader } from './manage/ManageHeader'
import { PickFoot } from './manage/PickFoot'
import { SelectMark } from './manage/SelectMark'
import { useManaged } from './manage/useManaged'
import { readWorks } from './read-works'
import { usePickedWorks } from './usePickedWorks'

/**
 * Set difference by id, so two objects for the same work count as equal even when their other
 * fields differ. Works a, b, c without b, d give a, c in their old order; with no others,
 * everything stays.
 */
const without = (works: readonly UserItem[], others: readonly UserItem[]): UserItem[] => {
  const ids = new Set(others.map(({ id }) => id))
  return works.filter(({ id }) => !ids.has(id))
}

/** The works that carry a label, which is given to others and taken off these. */
export function RankingLabelListScreen() {
  const styles = useStyles()
  const theme = useTheme()
  const t = useText()
  const database = useDatabase()
  const navigation = useNavigation()
  const list = useRef<FlashListRef<UserItem>>(null)
  useReadingOrder(list)
  const { ranking, itemList, feedList, callbackData } =
    useRoute<RouteProp<RootParams, 'RankingLabelList'>>().params
  const works = useManaged(() => readWorks(database, itemList))
  usePickedWorks(works, callbackData)
  // The default lets the code below treat rows as a list before loading is done. The page itself
  // tests works.rows, because an empty list that has loaded must show the empty text and not the
  // loading sign.
  const { rows = [], stored, managing, selected } = works
  const label = { id: ranking.id, label: '', content: ranking.content }

  const onSave = async () => {
    // With 1, 2, 3 stored and 2, 3, 4 shown, add holds 4 and delete holds 1. A work that was added
    // and dropped again before saving is in neither list.
    const change = { add: without(rows, stored), delete: without(stored, rows) }
    try {
      // An unchanged list skips the database but still ends managing and reports success.
      if (change.add.length + change.delete.length > 0) {
        await setUserItemLabelByLabel(database, change, label)
      }
      // Must follow the awaited write: when that throws, finish is skipped and the user's changes
      // are not given up.
      works.finish()
      showMsg(t('save_success'))
    } catch (error) {
      console.warn('[works of a label]:', error)
      showMsg(t('save_failed'))
    }
  }
  // Bypasses onSave. The row is dropped only after the deletion has been awaited, so a failed
  // write leaves the work on the page.
  const takeOff = (item: UserItem) =>
    askToTakeOff(async () => {
      await setUserItemLabelByLabel(database, { add: [], delete: [item] }, label)
      works.drop(item.id)
    })
  // Passes the ids of the rows as they stand, unsaved changes included, so the search page knows
  // what is already here.
  const add = () =>
    navigation.navigate('SearchLocal', {
      originRoute: 'RankingLabelList',
      ranking: { ...ranking, items: rows.map(({ id }) => ({ id })) },
    })

  // Reads managing and selected from the render it was made in. Both are therefore named in
  // extraData, or FlashList could keep showing old select marks while data stays the same.
  const renderFlatListItem = ({ item }: { item: UserItem }) => (
    <View style={styles.row}>
      {managing && (
        <SelectMark
          selected={selected.has(item.id)}
          onPress={() => works.toggle(item.id)}
          name={item.title}
          testID="label-work-select"
        />
      )}
      <Press
        style={styles.work}
        onPress={() => navigation.navigate('UserItem', { item: item.id, mode: item.type })}
        onLongPress={() => takeOff(item)}
        testID="label-work"
      >
        <ItemSummary item={item} />
      </Press>
    </View>
  )

  return (
    <View style={styles.page} testID="label-works">
      <ManageHeader
        title={ranking.content}
        managing={managing}
        cancel={works.cancel}
        save={onSave}
        action={
          <Button
            kind="plain"
            title={t('statistic_feed')}
            onPress={() => navigation.navigate('FeedLabelList', { ranking, feedList })}
            testID="label-notes-open"
          />
        }
      />
      <View style={styles.list}>
        {works.rows ? (
          <FlashList
            ref={list}
            data={rows}
            renderItem={renderFlatListItem}
            keyExtractor={({ id }) => id}
            extraData={[managing, selected, theme]}
            showsVerticalScrollIndicator={false}
            contentContainerStyle={styles.content}
            ListEmptyComponent={<EmptyView text={t('rank_empty')} />}
            testID="label-work-list"
          />
        ) : (
          <Loading />
        )}
      </View>
      <PickFoot managed={works} onAdd={add} />
    </View>
  )
}

/**
 * The list is centred and stops growing at 720 wide. flexGrow lets the content fill the height
 * when there are few or no rows.
 */
const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.pageBackground },
  list: { flex: 1, width: '100%', maxWidth: 720, alignSelf: 'center' },
  content: { flexGrow: 1, paddingHorizontal: 16 },
  row: { flexDirection: 'row', alignItems: 'center' },
  work: { flex: 1, paddingVertical: 8 },
}))
