/*
 * Shows recommendations the parent has loaded, or a spinner while they are on their way. It keeps
 * no state: the data comes in through props, and picking, refreshing and closing go out through
 * callbacks. Once loading ends, a head line with the count, the rows and a refresh button scroll
 * together as one view.
 */
import { ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { ClearButton } from '@/kit/ClearButton'
import { Press } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { Recommendation } from '@/types/discover'
import type { ItemType } from '@/types/item'
import { typeLabel } from './search-mode'

interface Props {
  items: readonly Recommendation[]
  loading: boolean
  /**
   * Shown in the head line only. It is passed apart from items and need not equal the number of
   * rows.
   */
  total: number
  type: ItemType
  onRefresh: () => void
  onItemPress: (item: Recommendation) => void
  onBack: () => void
}

/** What the server recommends, in the place of the search's results. */
export function RecommendList({
  items,
  loading,
  total,
  type,
  onRefresh,
  onItemPress,
  onBack,
}: Props) {
  const styles = useStyles()
  const t = useText()
  // Read before the early return below, because hooks have to run on each render, loading or not.
  const { bottom } = useSafeAreaInsets()
  // Loading wins over items: rows from an earlier load are hidden during a refresh, and the
  // refresh button with them, so it cannot be pressed twice in a row.
  if (loading) {
    return (
      <View style={styles.loading} testID="recommend-loading">
        <Spinner size="small" />
        <Text style={styles.loadingText}>{t('recommend_loading')}</Text>
      </View>
    )
  }
  // The bottom inset is added to the padding so that the refresh button can scroll clear of the
  // system's bar: an inset of 34 gives 54. The row keys join title and index because titles may
  // repeat; the same title at 0 and 3 still gives two keys. With no items, the head and the
  // refresh button remain.
  return (
    <ScrollView
      style={styles.list}
      contentContainerStyle={{ paddingBottom: bottom + 20 }}
      keyboardShouldPersistTaps="handled"
      testID="recommend-list"
    >
      <View style={styles.head}>
        <Text style={styles.headText}>
          {t('recommend_based_on', { count: total, type: t(typeLabel(type)) })}
        </Text>
        <ClearButton
          size={20}
          onPress={onBack}
          accessibilityLabel={t('entry_close')}
          testID="recommend-close"
        />
      </View>
      {items.map((item, index) => (
        <Press
          key={`${item.title}-${index}`}
          style={[styles.item, index > 0 && styles.later]}
          onPress={() => onItemPress(item)}
          testID="recommend-item"
        >
          <Text style={styles.title} numberOfLines={1}>
            {item.title}
          </Text>
          {item.author !== '' && (
            <Text style={styles.author} numberOfLines={1}>
              {item.author}
            </Text>
          )}
          <Text style={styles.reason}>{item.reason}</Text>
        </Press>
      ))}
      <Button
        kind="secondary"
        icon="refresh"
        title={t('recommend_refresh')}
        onPress={onRefresh}
        style={styles.refresh}
        testID="recommend-refresh"
      />
    </ScrollView>
  )
}

/**
 * React Native takes lineHeight as a size and not as a factor, so it is worked out from the font:
 * a size of 15 gives 24 at 1.6 and 22.5 at 1.5. The hairline belongs to the later rows, so it
 * stands between rows and not above the first.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  loading: { alignItems: 'center', gap: 12, paddingTop: 80, paddingHorizontal: 32 },
  loadingText: {
    ...fonts.subtitle,
    lineHeight: (fonts.subtitle.fontSize ?? 0) * 1.6,
    color: colors.quietText,
    textAlign: 'center',
  },
  list: { flex: 1 },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingLeft: 16,
    paddingRight: 4,
  },
  headText: { ...fonts.subtitle, flex: 1, color: colors.quietText },
  item: { gap: 6, marginHorizontal: 16, paddingVertical: 14 },
  later: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.entryLine },
  title: { ...fonts.h4, fontWeight: '600' },
  author: { ...fonts.subtitle },
  reason: {
    ...fonts.subtitle,
    lineHeight: (fonts.subtitle.fontSize ?? 0) * 1.5,
    color: colors.quietText,
  },
  refresh: { alignSelf: 'center', marginTop: 16, paddingHorizontal: 28 },
}))
