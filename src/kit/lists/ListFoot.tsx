/*
 * Turns the state that `footOf` works out from the loads into the row under the last entry: a
 * spinner, an end mark, a button to try again, or nothing. It keeps no state of its own.
 * RefreshListView mounts it only while there are rows; without them the list's empty component
 * speaks instead.
 */
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { ListFoot as Foot } from './refresh'

/** What stands under the last row of a list. */
export function ListFoot({ foot, retry }: { foot: Foot; retry: () => void }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  if (foot === 'loading') {
    return (
      <View style={styles.foot} testID="list-loading">
        <Spinner />
        <Text style={styles.text}>{t('loading')}</Text>
      </View>
    )
  }
  if (foot === 'end') {
    return (
      <View style={styles.foot} testID="list-end">
        <View style={styles.rule} />
        <Text style={styles.text}>{t('loading_deadline')}</Text>
        <View style={styles.rule} />
      </View>
    )
  }
  // The one foot that can be pressed. RefreshListView passes a `retry` that goes through `take`,
  // just as LoadAgain does in a list without rows.
  if (foot === 'retry') {
    return (
      <Press style={styles.foot} onPress={retry} testID="list-retry">
        <Icon name="refresh" size={18} color={colors.brandText} />
        <Text style={[styles.text, { color: colors.brandText }]}>{t('loading_again')}</Text>
      </Press>
    )
  }
  // Other values take no room at all.
  return null
}

const useStyles = createStyles(({ colors, fonts }) => ({
  foot: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    minHeight: 56,
    paddingHorizontal: 16,
  },
  rule: {
    width: 24,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.inactiveColor,
  },
  text: { ...fonts.body, color: colors.quietText },
}))
