import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import type { Feeds } from '@/db/models/feeds'
import { useText } from '@/i18n/i18n'
import { HeaderAction } from '@/kit/HeaderAction'
import { Screen } from '@/kit/Screen'
import { useParams } from '@/kit/useParams'
import { userInfoAtom } from '@/state/user-info'
import { useDatabase } from '@/views/database-context'
import { type OwnNote, observeTopicNotes, withWorks } from './note-query'
import { EveryonesNotes, OwnNotes } from './TopicNotes'

/** The notes with one topic: the user's own, or everyone's. */
export function LabelTopicScreen() {
  const t = useText()
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const { topic } = useParams('LabelTopic')
  const [everyone, setEveryone] = useState(false)
  const [own, setOwn] = useState<OwnNote[] | null>(null)

  useEffect(() => {
    let latest: readonly Feeds[] | null = null
    const stop = observeTopicNotes(database, uid, topic, async (feeds) => {
      latest = feeds
      const notes = await withWorks(database, feeds)
      if (latest === feeds) setOwn(notes)
    })
    return () => {
      latest = null
      stop()
    }
  }, [database, uid, topic])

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
