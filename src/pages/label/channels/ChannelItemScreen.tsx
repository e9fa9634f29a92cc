/*
 * Connects the works of one channel to WorksEditor. They are read for the current user and the
 * channel in the route, changed through useManaged, and written by setUserItemChannelByChannel
 * when the editor saves.
 */
import { useNavigation } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { readChannelWorks } from '@/db/channel-uses'
import { setUserItemChannelByChannel } from '@/db/labels'
import { useHandedBack } from '@/kit/useHandedBack'
import { useParams } from '@/kit/useParams'
import { userInfoAtom } from '@/state/user-info'
import { useDatabase } from '@/views/database-context'
import { useManaged } from '@/views/manage/useManaged'
import { WorksEditor } from '../WorksEditor'

/** The works that use a channel, which is given to others and taken off these. */
export function ChannelItemScreen() {
  const database = useDatabase()
  const navigation = useNavigation()
  const { uid } = useAtomValue(userInfoAtom)
  const { ranking, callbackData } = useParams('ChannelEdit')
  const { id, content } = ranking
  const works = useManaged(() => readChannelWorks(database, uid, id))
  // Picked works are held back until the rows have loaded, so add has a list to join. An empty
  // list counts as loaded, because an empty array is truthy.
  useHandedBack('callbackData', works.rows && callbackData, works.add)

  // Sends the ids of the works already listed; items is undefined while they are still loading.
  // The editor gets this function only when nothing is being managed.
  const add = () =>
    navigation.navigate('SearchLocal', {
      originRoute: 'ChannelEdit',
      ranking: { id, content, items: works.rows?.map((work) => ({ id: work.id })) },
    })

  return (
    <WorksEditor
      title={works.managing ? '' : content}
      works={works}
      onAdd={works.managing ? undefined : add}
      store={(change) => setUserItemChannelByChannel(database, id, change)}
      testID="channel"
    />
  )
}
