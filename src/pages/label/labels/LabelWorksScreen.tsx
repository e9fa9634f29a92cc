/*
 * Shows the works of one label in a WorksEditor and keeps the shown rows in step with what is
 * stored. The starting ids come from the route, and works chosen on the search screen come back
 * through the callbackData parameter. From here the user can also open the notes of the same
 * label.
 */
import { useNavigation } from '@react-navigation/native'
import { setUserItemLabelByLabel } from '@/db/labels'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { useHandedBack } from '@/kit/useHandedBack'
import { useParams } from '@/kit/useParams'
import type { UserItem } from '@/types/record'
import { useDatabase } from '@/views/database-context'
import { useManaged } from '@/views/manage/useManaged'
import { readWorks } from '../read-works'
import { WorksEditor } from '../WorksEditor'
import { askToTakeOff } from './ask-to-take-off'

/** The works that carry a label, which is given to others and taken off these. */
export function LabelWorksScreen() {
  const t = useText()
  const database = useDatabase()
  const navigation = useNavigation()
  const { ranking, itemList, feedList, callbackData } = useParams('RankingLabelList')
  const works = useManaged(() => readWorks(database, itemList))
  // The chosen works are held back until the first read is done, because they are to be added to
  // rows that must exist by then.
  useHandedBack('callbackData', works.rows && callbackData, works.add)
  const label = { id: ranking.id, label: '', content: ranking.content }

  // The row is dropped only after the write has finished; if the write throws, the work stays on
  // screen.
  const takeOff = (item: UserItem) =>
    askToTakeOff(async () => {
      await setUserItemLabelByLabel(database, label, { add: [], delete: [item] })
      works.drop(item.id)
    })
  // The search is told which works are already here, by id alone. Before the first read that list
  // is undefined.
  const add = () =>
    navigation.navigate('SearchLocal', {
      originRoute: 'RankingLabelList',
      ranking: { ...ranking, items: works.rows?.map(({ id }) => ({ id })) },
    })

  return (
    <WorksEditor
      title={ranking.content}
      works={works}
      emptyText={t('rank_empty')}
      onAdd={add}
      onLongPress={takeOff}
      store={(change) => setUserItemLabelByLabel(database, label, change)}
      action={
        <Button
          kind="plain"
          title={t('statistic_feed')}
          onPress={() => navigation.navigate('FeedLabelList', { ranking, feedList })}
          testID="label-notes-open"
        />
      }
      testID="label"
    />
  )
}
