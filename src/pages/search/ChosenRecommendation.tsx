/*
 * Draws a card for one recommendation: an icon, the title with the author below it, and a button
 * to clear it. It keeps no state: the item comes in from the parent, and a press on the button
 * goes out through onClose, so the parent decides what closing means.
 */
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { ClearButton } from '@/kit/ClearButton'
import { Icon } from '@/kit/icons/Icon'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { Recommendation } from '@/types/discover'

interface Props {
  item: Recommendation
  /**
   * In SearchScreen this drops the choice, clears the results and, unless the mode is USERS, opens
   * the recommendations again.
   */
  onClose: () => void
}

/** The recommendation whose title was searched for; closing it leads back to the others. */
export function ChosenRecommendation({ item, onClose }: Props) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // An empty author leaves out the whole line, so the title is centred alone beside the icon
  // instead of standing above a blank row.
  return (
    <View style={styles.card} testID="recommend-chosen">
      <Icon name="creation" size={20} color={colors.brandText} />
      <View style={styles.texts}>
        <Text style={styles.title} numberOfLines={1}>
          {item.title}
        </Text>
        {item.author !== '' && (
          <Text style={styles.author} numberOfLines={1}>
            {item.author}
          </Text>
        )}
      </View>
      <ClearButton
        size={20}
        onPress={onClose}
        accessibilityLabel={t('entry_close')}
        testID="recommend-chosen-close"
      />
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    marginHorizontal: 16,
    paddingLeft: 14,
    borderRadius: 14,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.inactiveColor,
    backgroundColor: colors.entryPanel,
  },
  texts: { flex: 1, gap: 3, paddingVertical: 10 },
  title: { ...fonts.title, fontWeight: '600' },
  author: { ...fonts.body, color: colors.quietText },
}))
