import { useNavigation } from '@react-navigation/native'
import { useEffect, useEffectEvent, useRef } from 'react'
import { arrangeListItems } from '@/db/labels'
import { useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { IconButton } from '@/kit/IconButton'
import { useHandedBack } from '@/kit/useHandedBack'
import { useParams } from '@/kit/useParams'
import { useDatabase } from '@/views/database-context'
import { ListedWorks } from '@/views/manage/ListedWorks'
import { useManaged } from '@/views/manage/useManaged'
import { useRows } from '@/views/useRows'
import { readWorks } from '../read-works'

/** One of the user's own lists. */
export function ListScreen() {
  const t = useText()
  const database = useDatabase()
  const navigation = useNavigation()
  const { ranking: list, callbackData } = useParams('RankingList')
  /** The list's entries as this screen knows them, with those whose works are gone. */
  const entries = useRef<readonly string[]>([])
  const works = useManaged(async () => {
    const [stored] = await database
      .get('user_labels')
      .query((query) => query.where('id', '=', list.id))
      .fetch()
    const items = stored?.items ?? list.items ?? []
    entries.current = items.map(({ id }) => id)
    return readWorks(database, items)
  })
  useHandedBack('callbackData', works.rows && callbackData, works.add)
  const [present] =
    useRows('user_labels', (query) => query.where('id', '=', list.id), list.id, ['items']) ?? []
  /** A work can be taken off the list on its own page. */
  const dropTaken = useEffectEvent((items: readonly { id: string }[]) => {
    const there = new Set(items.map(({ id }) => id))
    for (const { id } of works.stored) {
      if (!there.has(database.presentId(id))) works.drop(id)
    }
  })
  useEffect(() => {
    if (present) dropTaken(present.items)
  }, [present])
  const rows = works.rows ?? []

  const add = () =>
    navigation.navigate('SearchLocal', {
      originRoute: 'RankingList',
      ranking: { ...list, items: rows.map(({ id }) => ({ id })) },
    })
  const save = async () => {
    const ids = rows.map(({ id }) => id)
    try {
      await arrangeListItems(database, list.id, ids, entries.current)
      entries.current = ids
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
