import { View } from 'react-native'
import { Text } from '@/components/Text'
import { createStyles } from '@/theme/styles'
import type { UserItem } from '@/types/record'
import type { CatalogueDetail } from '@/types/search'

interface Props {
  item: UserItem
  episodes: CatalogueDetail['episodes']
}

/** What the work is, and what is attached to it. */
export function UserItemHeader({ item }: Props) {
  const styles = useStyles()
  return (
    <View style={styles.header}>
      <Text style={styles.title} numberOfLines={2} accessibilityRole="header" testID="item-title">
        {item.title}
      </Text>
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  header: { gap: 8, paddingHorizontal: 16 },
  title: { ...fonts.h2, fontWeight: '700' },
}))
