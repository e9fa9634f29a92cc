import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { createStyles } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import { convertToTimeFormat } from '@/utils/dates'
import { navigation } from '@/utils/navigation'
import { HeaderButton } from './HeaderButton'
import { useLatestPlay } from './useLatestPlay'

/** Goes on with the video that was played last, or begins with the linked one. */
export function PlayButton({ item }: { item: UserItem }) {
  const styles = useStyles()
  const t = useText()
  const play = useLatestPlay(item)
  const { driveId, fileId } = play ?? item.tickets
  const { cursor, season, episode } = play ?? {}
  if (!driveId || !fileId) return null
  const parts = [
    '播放',
    episode !== undefined && `${episode}${t('episode_unit')}`,
    Number(cursor) > 0 && convertToTimeFormat(cursor ?? 0),
  ]
  return (
    <View style={styles.row}>
      <HeaderButton
        icon="play"
        title={parts.filter(Boolean).join(' ')}
        onPress={() =>
          navigation.navigate('Player', {
            itemId: item.id,
            driveId,
            fileId,
            playCursor: cursor,
            season,
            episode,
          })
        }
        testID="item-play"
      />
    </View>
  )
}

const useStyles = createStyles(() => ({
  row: { flexDirection: 'row', marginTop: 12, paddingHorizontal: 16 },
}))
