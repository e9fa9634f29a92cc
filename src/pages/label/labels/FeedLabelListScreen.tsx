/*
 * Shows the notes of one label as cards, each with the note's text and, where it can still be
 * found, the work it belongs to. The label and the note ids come in as route parameters; readNotes
 * turns the ids into plain rows, useAnswer hands them to the screen, and renderFlatListItem draws
 * them. A tap leads on to the work or the note, while a long press on either asks before the label
 * is taken off that note. The ids can be older than the stored data, so the read checks the label
 * again.
 */
import { useNavigation } from '@react-navigation/native'
import { View } from 'react-native'
import type { Database } from '@/db/database'
import { takeLabelFromFeeds } from '@/db/labels'
import { useText } from '@/i18n/i18n'
import { column } from '@/kit/frames'
import { Loading } from '@/kit/Loading'
import { EmptyView } from '@/kit/lists/EmptyView'
import { RowList } from '@/kit/lists/RowList'
import { Press } from '@/kit/Press'
import { Screen } from '@/kit/Screen'
import { Text } from '@/kit/Text'
import { useParams } from '@/kit/useParams'
import { createStyles } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import { excerpt, joinLines } from '@/utils/text'
import { useDatabase } from '@/views/database-context'
import { ItemSummary } from '@/views/ItemSummary'
import { useAnswer } from '@/views/useLive'
import { askToTakeOff } from './ask-to-take-off'

interface Note {
  id: string
  text: string
  /** Missing when the work is gone. */
  work?: UserItem
}

/** The notes that still carry the label, the last changed first. */
async function readNotes(
  database: Database,
  refs: readonly { id: string }[],
  labelId: string,
): Promise<Note[]> {
  const found = await database.get('feeds').findAll(refs.map(({ id }) => id))
  // The ids only narrow the search: a note that lost the label after the list of ids was made is
  // dropped here, though its id is still among them.
  const notes = [...found.values()]
    .filter(({ labelInfo }) => labelInfo.some(({ id }) => id === labelId))
    .sort((a, b) => b.updatedAt.getTime() - a.updatedAt.getTime())
  // Several notes can belong to one work, so the Set asks for each work once: notes on works a, a
  // and b look up a and b.
  const works = await database
    .get('user_items')
    .findAll([...new Set(notes.map(({ userItemId }) => userItemId))])
  return notes.map(({ id, content, userItemId }) => ({
    id,
    text: joinLines(excerpt(content)),
    work: works.get(userItemId)?.toPureData(),
  }))
}

/** The notes that carry a label, which is taken off them by a long press. */
export function FeedLabelListScreen() {
  const styles = useStyles()
  const t = useText()
  const database = useDatabase()
  const navigation = useNavigation()
  const { ranking, feedList } = useParams('FeedLabelList')
  // Undefined notes mean the read has not answered yet and show the loading sign. An empty array
  // is truthy, so it reaches RowList and its empty text instead.
  const { answer: notes } = useAnswer(
    ['feeds', 'user_items'],
    (database) => readNotes(database, feedList, ranking.id),
    feedList,
  )

  const takeOff = (note: Note) =>
    askToTakeOff(() => takeLabelFromFeeds(database, ranking.id, [note]))
  // The two press areas lead to different screens, but both hand the same note to takeOff, so the
  // label can be removed even when the work is missing.
  const renderFlatListItem = ({ item: note }: { item: Note }) => {
    const { id, text, work } = note
    return (
      <View style={styles.card} testID="label-note">
        {work && (
          <Press
            onPress={() => navigation.navigate('UserItem', { item: work.id, mode: work.type })}
            onLongPress={() => takeOff(note)}
            testID="label-note-work"
          >
            <ItemSummary item={work} />
          </Press>
        )}
        <Press
          onPress={() => navigation.navigate('Feed', { feed: { id } })}
          onLongPress={() => takeOff(note)}
          style={styles.note}
          testID="label-note-text"
        >
          <Text numberOfLines={4}>{text}</Text>
        </Press>
      </View>
    )
  }

  return (
    <Screen title={ranking.content} ground="cards" testID="label-notes">
      <View style={styles.list}>
        {notes ? (
          <RowList
            data={notes}
            renderItem={renderFlatListItem}
            keyExtractor={({ id }) => id}
            contentContainerStyle={styles.content}
            ListEmptyComponent={<EmptyView text={t('rank_empty')} />}
            testID="label-note-list"
          />
        ) : (
          <Loading />
        )}
      </View>
    </Screen>
  )
}

const useStyles = createStyles(({ colors }) => ({
  list: { flex: 1, ...column },
  content: { paddingBottom: 24 },
  card: { marginTop: 10, padding: 10, borderRadius: 8, backgroundColor: colors.card },
  note: { minHeight: 44, justifyContent: 'center', paddingTop: 8 },
}))
