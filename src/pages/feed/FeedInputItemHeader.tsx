import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import { getImageUrl } from '@/utils/images'

interface Props {
  item: UserItem | null
  /** The work of a note stays what it was when the note was written. */
  editing: boolean
  onPress: () => void
}

/** The work that the note is about; nothing for a note whose work is gone. */
export function FeedInputItemHeader({ item, editing, onPress }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const content = (
    <>
      {item?.title && (
        <>
          <Image source={{ uri: getImageUrl(item), id: item.id }} style={styles.cover} />
          <Text style={styles.title} numberOfLines={1}>
            {item.title}
          </Text>
        </>
      )}
      {!item?.title && !editing && (
        <Text style={[styles.title, styles.none]} numberOfLines={1}>
          {`# ${t('feed_input_item_placeholder')}`}
        </Text>
      )}
      {!editing && <Icon name="chevron-right" size={20} color={colors.inactiveColor} />}
    </>
  )
  return editing ? (
    <View style={styles.row} testID="note-item">
      {content}
    </View>
  ) : (
    <Press style={styles.row} onPress={onPress} testID="note-item">
      {content}
    </Press>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  cover: { width: 25, height: 35.5, borderRadius: 4 },
  title: { ...fonts.title, flexShrink: 1 },
  none: { color: colors.quietText },
}))
