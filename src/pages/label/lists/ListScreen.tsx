import { type RouteProp, useNavigation, useRoute } from '@react-navigation/native'
import { useEffect, useEffectEvent, useRef } from 'react'
import { View } from 'react-native'
import { arrangeListItems } from '@/db/labels'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Loading } from '@/kit/Loading'
import { EmptyView } from '@/kit/lists/EmptyView'
import { SortableFlatList } from '@/kit/lists/SortableFlatList'
import { moveRow } from '@/kit/lists/sorting'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { readWorks } from '@/pages/label/read-works'
import { usePickedWorks } from '@/pages/label/usePickedWorks'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import type { RootParams } from '@/types/routes'
import { getItemThumbImage } from '@/utils/images'
import { hasRoute } from '@/utils/navigation'
import { formatAuthor } from '@/utils/text'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { ManageHeader } from '@/views/manage/ManageHeader'
import { PickFoot } from '@/views/manage/PickFoot'
import { SelectMark } from '@/views/manage/SelectMark'
import { useManaged } from '@/views/manage/useManaged'
import { useRows } from '@/views/useRows'

const ROW_HEIGHT = 72

/** The works of one of the user's own lists, which are put in order, added and removed. */
export function ListScreen() {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const database = useDatabase()
  const navigation = useNavigation()
  const { ranking, callbackData } = useRoute<RouteProp<RootParams, 'RankingList'>>().params
  /** The list's entries as this screen knows them, with those whose works are gone. */
  const entries = useRef<readonly string[]>([])
  const works = useManaged(async () => {
    const [list] = await database
      .get('user_labels')
      .query((query) => query.where('id', '=', ranking.id))
      .fetch()
    const items = list?.items ?? ranking.items ?? []
    entries.current = items.map(({ id }) => id)
    return readWorks(database, items)
  })
  usePickedWorks(works, callbackData)
  const [present] =
    useRows('user_labels', (query) => query.where('id', '=', ranking.id), ranking.id, ['items']) ??
    []
  /** A work can be taken off the list on its own page. */
  const dropTaken = useEffectEvent((items: readonly { id: string }[]) => {
    const there = new Set(items.map(({ id }) => id))
    for (const { id } of works.stored) if (!there.has(id)) works.drop(id)
  })
  useEffect(() => {
    if (present) dropTaken(present.items)
  }, [present])
  const { rows = [], managing, selected } = works

  const add = () =>
    navigation.navigate('SearchLocal', {
      originRoute: 'RankingList',
      ranking: { ...ranking, items: rows.map(({ id }) => ({ id })) },
    })
  const save = async () => {
    const ids = rows.map(({ id }) => id)
    try {
      await arrangeListItems(database, ranking.id, ids, entries.current)
      entries.current = ids
      works.finish()
    } catch (error) {
      console.warn('[list order]:', error)
      showMsg(t('save_failed'))
    }
  }
  const share = () =>
    navigation.navigate('Share', { item: { list: rows, title: ranking.content }, type: 'rank' })

  const generateItem = ({ item, index }: { item: UserItem; index: number }) => (
    <View style={styles.row} testID="rank-row">
      {managing && (
        <SelectMark
          selected={selected.has(item.id)}
          onPress={() => works.toggle(item.id)}
          name={item.title}
          testID="rank-select"
        />
      )}
      <Press
        style={styles.work}
        onPress={() => navigation.navigate('UserItem', { item: item.id, mode: item.type })}
        testID="rank-work"
      >
        <Image source={{ uri: getItemThumbImage(item), id: item.id }} style={styles.cover} />
        <View style={styles.texts}>
          <Text numberOfLines={1}>{item.title}</Text>
          <Text style={styles.author} numberOfLines={1}>
            {formatAuthor(item.author)}
          </Text>
        </View>
      </Press>
      {managing && (
        <>
          <IconButton
            name="arrow-collapse-up"
            size={20}
            color={colors.quietText}
            onPress={() => works.arrange(moveRow(rows, index, 0))}
            accessibilityLabel={`${t('label_group_top')} ${item.title}`}
            testID="rank-top"
          />
          <View style={styles.handle} testID="rank-drag">
            <Icon name="menu" size={22} color={colors.quietText} />
          </View>
        </>
      )}
    </View>
  )

  return (
    <View style={styles.page} testID="ranking-list">
      <ManageHeader
        title={ranking.content}
        managing={managing}
        cancel={works.cancel}
        save={save}
        action={
          hasRoute('Share') && (
            <IconButton
              name="export-variant"
              onPress={share}
              accessibilityLabel={t('share')}
              testID="rank-share"
            />
          )
        }
      />
      <View style={styles.list}>
        {!works.rows && <Loading />}
        {works.rows?.length === 0 && <EmptyView text={t('rank_empty')} />}
        {rows.length > 0 && (
          <SortableFlatList
            data={rows}
            itemHeight={ROW_HEIGHT}
            keyExtractor={({ id }) => id}
            nameOf={({ title }) => title}
            keysMove={managing}
            onSortEnd={works.arrange}
            renderItem={generateItem}
            testID="rank-works"
          />
        )}
      </View>
      <PickFoot managed={works} onAdd={add} />
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  page: { flex: 1, backgroundColor: colors.pageBackground },
  list: { flex: 1, width: '100%', maxWidth: 720, alignSelf: 'center' },
  row: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  work: { flex: 1, height: '100%', flexDirection: 'row', alignItems: 'center', gap: 12 },
  cover: { width: 40, height: 57, borderRadius: 4 },
  texts: { flex: 1, gap: 4 },
  author: { ...fonts.body, color: colors.quietText },
  handle: { width: 44, alignItems: 'center' },
}))
