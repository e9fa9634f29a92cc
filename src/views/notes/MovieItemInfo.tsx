import { View } from 'react-native'
import { Press } from '@/kit/Press'
import { createStyles } from '@/theme/styles'
import type { TimeInfoRound } from '@/types/record'
import type { Work } from '@/types/search'
import { passText } from '@/utils/rounds'
import { useDatabase } from '@/views/database-context'
import { ItemSummary } from '@/views/ItemSummary'
import { ItemTag } from '@/views/ItemTag'
import { openWork } from './open-work'

interface MovieItemInfoProps {
  /** A note with its work, or a work alone. */
  info: Work & { info?: Work; thumb?: number; timeInfo?: TimeInfoRound[] }
  /** The record and the note in which the user has found the work. */
  itemId?: string
  feedId?: string
}

/** The work of a note. It opens the user's own record of it, or else a preview. */
export function MovieItemInfo({ info, itemId = '', feedId = '' }: MovieItemInfoProps) {
  const styles = useStyles()
  const database = useDatabase()
  const work = info.info?.title ? info.info : info
  const { title = '', pubdate } = work
  const rounds = info.timeInfo?.length ?? 0

  const open = () => openWork(database, { item: work, itemRef: itemId, feedRef: feedId })

  return (
    <Press onPress={open} testID="note-work">
      <ItemSummary
        item={{
          id: itemId,
          type: work.type,
          title: pubdate ? `${title} (${pubdate})` : title,
          image: work.image ?? '',
          customImage: work.customImage ?? '',
          thumb: info.thumb ?? -1,
          publisher: work.publisher ?? '',
          author: work.author ?? [],
        }}
      />
      {rounds > 1 && (
        <View style={styles.rounds}>
          <ItemTag title={passText(rounds)} />
        </View>
      )}
    </Press>
  )
}

const useStyles = createStyles(() => ({
  rounds: { position: 'absolute', top: 2, left: 2 },
}))
