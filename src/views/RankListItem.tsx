import { View } from 'react-native'
import { Image } from '@/kit/Image'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { PublicRank } from '@/types/platform'
import { getRankThumbImage } from '@/utils/images'
import { navigation } from '@/utils/navigation'

/** A public ranking in a row; it leads to the ranking itself. */
export function RankListItem({ item }: { item: PublicRank }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const { title, desc, image } = item
  return (
    <Press
      style={styles.row}
      onPress={() => navigation.navigate('RankDetail', item)}
      testID="rank-row"
    >
      <Image source={{ uri: getRankThumbImage(image) }} style={styles.cover} lazy />
      <View style={styles.texts}>
        <Text style={styles.title} numberOfLines={1}>
          {title}
        </Text>
        {desc !== '' && (
          <Text style={styles.desc} numberOfLines={1}>
            {desc}
          </Text>
        )}
      </View>
      <Icon name="chevron-right" size={20} color={colors.inactiveColor} />
    </Press>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  cover: { width: 50, height: 71, borderRadius: 6 },
  texts: { flex: 1, gap: 6 },
  title: { ...fonts.title, fontWeight: '600' },
  desc: { ...fonts.body, color: colors.quietText },
}))
