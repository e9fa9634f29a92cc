/*
 * Shows the notes of the topic in the route, with a header button that changes between the user's
 * own and everyone's. The own notes are asked for in either view, and their place stays empty
 * until the answer is there. The other list is mounted, and so begins to load, only when it is
 * chosen.
 */
import { useState } from 'react'
import { useText } from '@/i18n/i18n'
import { HeaderAction } from '@/kit/HeaderAction'
import { Screen } from '@/kit/Screen'
import { useParams } from '@/kit/useParams'
import { useAnswer } from '@/views/useLive'
import { findTopicNotes, withWorks } from './note-query'
import { EveryonesNotes, OwnNotes } from './TopicNotes'

/** The notes with one topic: the user's own, or everyone's. */
export function LabelTopicScreen() {
  const t = useText()
  const { topic } = useParams('LabelTopic')
  // The header button names the view that a press leads to, not the one on the screen.
  const [everyone, setEveryone] = useState(false)
  const { answer: own } = useAnswer(
    ['feeds', 'user_items'],
    async (database, uid) => withWorks(database, await findTopicNotes(database, uid, topic)),
    topic,
  )

  return (
    <Screen
      title={topic.content}
      placement="center"
      rightComponent={
        <HeaderAction
          title={t(everyone ? 'label_topic_own' : 'label_topic_all')}
          onPress={() => setEveryone(!everyone)}
          testID="topic-switch"
        />
      }
      ground="cards"
    >
      {everyone ? <EveryonesNotes topic={topic} /> : own && <OwnNotes notes={own} />}
    </Screen>
  )
}
