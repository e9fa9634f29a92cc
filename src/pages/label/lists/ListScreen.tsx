/*
 * Shows the works of one list and lets the user add to them, store their order and share them. The
 * list comes with the route, while its entries are read from the database and turned into managed
 * rows. Those rows feed the picker, saving and sharing alike, and works handed back in
 * callbackData are added to them.
 */
import { useNavigation } from '@react-navigation/native'
import { arrangeListItems } from '@/db/labels'
import { useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { IconButton } from '@/kit/IconButton'
import { useHandedBack } from '@/kit/useHandedBack'
import { useParams } from '@/kit/useParams'
import { useDatabase } from '@/views/database-context'
import { ListedWorks } from '@/views/manage/ListedWorks'
import { useManagedRows } from '@/views/manage/useManaged'
import { useAnswer } from '@/views/useLive'
import { readWorks } from '../read-works'

/** One of the user's own lists. */
export function ListScreen() {
  const t = useText()
  const database = useDatabase()
  const navigation = useNavigation()
  const { ranking: list, callbackData } = useParams('RankingList')
  const { answer } = useAnswer(
    ['user_labels', 'user_items'],
    async () => {
      const [stored] = await database
        .get('user_labels')
        .query((query) => query.where('id', '=', list.id))
        .fetch()
      // The stored row goes before the list in the route, which may be older; that one serves when
      // no row is found.
      const items = stored?.items ?? list.items ?? []
      // Also those whose works are gone.
      return { entries: items.map(({ id }) => id), found: await readWorks(database, items) }
    },
    list.id,
  )
  const works = useManagedRows(answer?.found)
  // Nothing is taken over until the rows are there to be added to.
  useHandedBack('callbackData', works.rows && callbackData, works.add)
  const rows = works.rows ?? []

  const add = () =>
    navigation.navigate('SearchLocal', {
      originRoute: 'RankingList',
      ranking: { ...list, items: rows.map(({ id }) => ({ id })) },
    })
  const save = async () => {
    const ids = rows.map(({ id }) => id)
    try {
      // With entries a, b and c, where the work of b is gone, ids holds a and c; the entries as
      // read go along, b among them.
      await arrangeListItems(database, list.id, ids, answer?.entries ?? [])
      // Reached only once the order is stored; a failure is told instead.
      works.finish()
    } catch (error) {
      tellFailure('list order', error, 'save_failed')
    }
  }
  const share = () =>
    navigation.navigate('Share', { item: { list: rows, title: list.content }, type: 'rank' })

  return (
    <ListedWorks
      title={list.content}
      works={works}
      onOpen={({ id, type }) => navigation.navigate('UserItem', { item: id, mode: type })}
      onAdd={add}
      save={save}
      action={
        <IconButton
          name="export-variant"
          onPress={share}
          accessibilityLabel={t('share')}
          testID="rank-share"
        />
      }
      testID="rank"
    />
  )
}
