/*
 * Draws two buttons side by side. The outlined one calls onRecommend and leaves the rest to the
 * parent; the filled one goes straight to the UserItemEdit page, taking the current type along.
 */
import { useNavigation } from '@react-navigation/native'
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { ItemType } from '@/types/item'

interface Props {
  /**
   * SearchScreen draws these buttons only when its mode is not USERS, so a type of work is always
   * at hand here.
   */
  type: ItemType
  onRecommend: () => void
}

/** Ways to a work without searching. */
export function SearchActions({ type, onRecommend }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const navigation = useNavigation()
  return (
    <View style={styles.row}>
      <Press
        style={[styles.button, styles.outlined]}
        onPress={onRecommend}
        testID="search-recommend"
      >
        <Icon name="creation" size={18} color={colors.text} />
        <Text style={styles.text} numberOfLines={1}>
          {t('recommend_title')}
        </Text>
      </Press>
      <Press
        style={[styles.button, styles.filled]}
        onPress={() => navigation.navigate('UserItemEdit', { itemType: type })}
        testID="search-by-hand"
      >
        <Text style={[styles.text, styles.filledText]} numberOfLines={1}>
          {t('search_custom_add')}
        </Text>
      </Press>
    </View>
  )
}

/**
 * The filled button takes the text colour as its ground and the background colour for its letters,
 * so the contrast holds when the theme changes. The radius of 23 is half the least height of 46,
 * which makes the ends round.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  // Large letters put the second one below.
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingHorizontal: 16 },
  button: {
    // English needs more room for one than for the other.
    flexGrow: 1,
    flexShrink: 1,
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingHorizontal: 10,
    borderRadius: 23,
  },
  outlined: { borderWidth: StyleSheet.hairlineWidth, borderColor: colors.text },
  filled: { backgroundColor: colors.text },
  text: { ...fonts.title, flexShrink: 1, fontWeight: '600' },
  filledText: { color: colors.background },
}))
