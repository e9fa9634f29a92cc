import { useEffect, useState } from 'react'
import { View } from 'react-native'
import { MovieItemInfo } from '@/components/notes/MovieItemInfo'
import { NoteCard, NoteTime } from '@/components/notes/NoteCard'
import { notePhotos } from '@/components/notes/note-photos'
import type { Feeds } from '@/db/models/feeds'
import { createStyles } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import { hasRoute, navigation } from '@/utils/navigation'

/** One of the user's own notes in a list. */
export function LocalFeedItem({ feed }: { feed: Feeds }) {
  const styles = useStyles()
  const [work, setWork] = useState<{ feedId: string; item: UserItem | null } | null>(null)

  useEffect(() => {
    let wanted = true
    void feed.getUserItem().then((found) => {
      if (wanted) setWork({ feedId: feed.id, item: found.toPureData?.() ?? null })
    })
    return () => {
      wanted = false
    }
  }, [feed])

  // A recycled row must not show the work of the note before.
  const known = work?.feedId === feed.id ? work : null
  const time = feed.feedTime.getTime() === 0 ? feed.createdAt : feed.feedTime
  const open = () =>
    navigation.navigate('Feed', { feed: { ...feed.toPureData() }, item: known?.item ?? undefined })
  return (
    <NoteCard
      photos={notePhotos(feed.contentJSON)}
      text={feed.content}
      labels={feed.labelInfo}
      foot={<NoteTime time={time} feedType={feed.feedType} />}
      onPress={hasRoute('Feed') ? open : undefined}
      testID={`note-${feed.id}`}
    >
      {known?.item && <MovieItemInfo info={known.item} itemId={known.item.id} feedId={feed.id} />}
      {!known && <View style={styles.place} />}
    </NoteCard>
  )
}

const useStyles = createStyles(() => ({
  // As high as a work.
  place: { height: 71 },
}))
