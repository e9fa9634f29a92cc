import { View } from 'react-native'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { ItemType } from '@/types/item'
import type { UserItem } from '@/types/record'
import { getItemThumbImage } from '@/utils/images'
import { getIconByMode } from '@/utils/item-types'
import { formatAuthor } from '@/utils/text'
import { ItemStar } from './ItemStar'

type Summarized = Pick<
  UserItem,
  'id' | 'title' | 'image' | 'customImage' | 'thumb' | 'publisher' | 'author'
> & { type?: ItemType }

/** A work in a row: the cover, and beside it what tells it from others. */
export function ItemSummary({ item }: { item: Summarized }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const authors = formatAuthor(item.author)
  return (
    <View style={styles.row}>
      <Image source={{ uri: getItemThumbImage(item), id: item.id }} style={styles.cover} />
      <View style={styles.texts}>
        <View style={styles.line}>
          <Icon name={getIconByMode(item.type)} size={16} color={colors.quietText} />
          <Text style={styles.title} numberOfLines={1}>
            {item.title}
          </Text>
        </View>
        {(item.thumb !== -1 || item.publisher !== '') && (
          <View style={styles.line}>
            <ItemStar thumb={item.thumb} />
            <Text style={styles.small} numberOfLines={1}>
              {item.publisher}
            </Text>
          </View>
        )}
        {authors !== '' && (
          <Text style={styles.small} numberOfLines={1}>
            {authors}
          </Text>
        )}
      </View>
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  cover: { width: 50, height: 71, borderRadius: 6 },
  texts: { flex: 1, gap: 6 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  title: { ...fonts.title, flexShrink: 1 },
  small: { ...fonts.body, color: colors.quietText, flexShrink: 1 },
}))
